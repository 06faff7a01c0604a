// Making a shader's program takes a device several frames' time, so all that the island and its screens draw with is
// made behind the first curtain. What this test names goes into assets/resources/shader_programs.json.

#include <set>

#include <gmock/gmock.h>

#include "developer/ScreenWalk.h"
#include "engine/render/Material.h"
#include "engine/render/NullDevice.h"
#include "engine/render/Shader.h"
#include "messages/world/Weather.h"
#include "tests/client/support/IslandTest.h"
#include "ui/UIBase.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"

namespace {

// Notes with which programs something is drawn.
class Witness : public engine::NullDevice {
public:
    std::set<std::string> Programs;

private:
    void Draw(const engine::DrawCall& call) override {
        const engine::Shader& shader = call.Shader ? *call.Shader : call.Material->Shader();
        std::string program = shader.Name;
        for (const engine::Property& keyword : shader.Keywords)
            if (call.Material->HasKeyword(keyword.Name()) || engine::GlobalValues().HasKeyword(keyword.Name()))
                program += " " + keyword.Name();
        Programs.insert(program + (call.Bones.empty() ? "" : " SKINNED"));
        NullDevice::Draw(call);
    }
};

struct WithWitness {
    Witness Device;
};

class FirstEvening : WithWitness, public OnTheIsland {
protected:
    // What is drawn with meanwhile for the first time.
    std::vector<std::string> News(const std::function<void()>& happens) {
        const std::set<std::string> before = Device.Programs;
        happens();
        std::vector<std::string> news;
        std::ranges::set_difference(Device.Programs, before, std::back_inserter(news));
        return news;
    }
};
}

TEST_F(FirstEvening, FindsEveryShaderProgramMade) {
    LiftCurtain();
    server->Sessions.front()->Send(Messages::Weather{._Weather = "heavy_rainy", .WeatherRatio = 1});
    EXPECT_THAT(News([&] { Wait(2.5); }), testing::IsEmpty()) << "in the rain";
    for (const std::string& link : ScreenWalk::AllLinks())
        EXPECT_THAT(News([&] {
                        UIUtility::OpenUri("", link);
                        Wait(0.1);
                        UIBase::CloseAllUI();
                    }),
                    testing::IsEmpty())
            << link;
}
