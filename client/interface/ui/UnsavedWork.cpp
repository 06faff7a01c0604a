/*
 * Builds the question that is asked before unsaved work is lost, and turns the number of the
 * chosen answer into saving, giving up or staying.
 */
#include "ui/UnsavedWork.h"

#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/MessageBox.h"

using L10N::T;

UnsavedWork UnsavedWork::Changes(std::function<void()> forget) {
    return {.Question = std::string(T::_("저장하지 않은 내용은 사라집니다.\n정말 나가시겠습니까?")),
            .GiveUp = std::string(T::_("나가기")),
            .Forget = std::move(forget)};
}

// The key for "back" gives the last answer.
void UnsavedWork::Ask(std::function<void()> leave) const {
    std::vector<MessageBox::ButtonText> answers;
    if (Save)
        answers.emplace_back(std::string(T::_("저장")), true);
    answers.emplace_back(GiveUp, !Save);
    answers.emplace_back(std::string(T::_("취소")));
    UIManager::MessageBox()->Show(
        Question,
        [work = *this, leave = std::move(leave)](int answer) {
            // With Save the answers are 0 save, 1 give up, 2 cancel; without it give up is 0 and
            // cancel 1. So whatever lies above givesUp stays.
            const int givesUp = work.Save ? 1 : 0;
            if (answer > givesUp)
                return;
            if (answer == givesUp)
                work.Forget();
            else if (!work.Save())
                return;
            // Reached after Forget or a Save that succeeded.
            leave();
        },
        answers);
}
