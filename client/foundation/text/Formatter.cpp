/*
 * Fills the placeholders of a text by recursive descent. Write copies plain letters and hands each
 * placeholder to Parse, which takes it apart, and to WriteItem, which finds the argument and
 * chooses how to write it. Lists, plural forms and choices call Write again for their inner texts,
 * with their own value as the current one. The parts are views into the text and the arguments are
 * not copied, so both have to outlive the call. Depth and length are limited by exceptions.
 */
#include "text/Formatter.h"

#include <algorithm>
#include <charconv>
#include <stdexcept>
#include <vector>

#include "engine/text/Concat.h"
#include "text/Hangul.h"
#include "text/NumberFormat.h"
#include "text/TimedeltaFormatter.h"

namespace L10N {

namespace {

using std::string_view;

// One placeholder, taken apart: {selector:name(options):format}.
struct Item {
    string_view Selector;
    string_view Name;
    string_view Options;
    string_view Format;
    bool HasFormat = false;
};

// Words that are taken for a name when a colon or parenthesis follows them. Other formats, such as
// "N0" or a particle, stay whole.
constexpr string_view Names[] = {"ko", "lv",   "day",    "hour", "min",    "sec", "xxx",
                                 "l",  "list", "plural", "p",    "choose", "c"};

// Takes "0:choose(1|2):one|two" apart into the selector "0", the name "choose", the options "1|2"
// and the format "one|two".
Item Parse(string_view text) {
    Item item;
    item.Selector = text.substr(0, text.find(':'));
    // What follows a comma in the selector is dropped: "0,10" selects argument 0.
    item.Selector = item.Selector.substr(0, item.Selector.find(','));
    if (text.find(':') == string_view::npos)
        return item;
    item.HasFormat = true;
    item.Format = text.substr(text.find(':') + 1);
    const string_view word = item.Format.substr(0, item.Format.find_first_of(":("));
    // A word with nothing behind it is no name, which is why "{0:lv:}" needs its second colon. A
    // date format such as "HH:mm" also ends here, whole, because "HH" is not in the list.
    if (word.size() == item.Format.size() || std::find(std::begin(Names), std::end(Names), word) == std::end(Names))
        return item;
    string_view rest = item.Format.substr(word.size());
    if (rest.front() == '(') {
        const std::size_t close = rest.find(')');
        // Without a closing parenthesis the name stays empty and everything behind the first colon
        // remains the format.
        if (close == string_view::npos)
            return item;
        item.Options = rest.substr(1, close - 1);
        rest.remove_prefix(close + 1);
    }
    if (word != "ko" || !item.Options.empty())  // "{0:ko:을}" is "{0:을}"
        item.Name = word;
    item.Format = rest.starts_with(':') ? rest.substr(1) : string_view();
    return item;
}

// The parts between bars that lie in no inner placeholder.
std::vector<string_view> Split(string_view text) {
    // There is at least one part, even for an empty text, so callers may use the first without a
    // check. "a|{0:x|y}|b" gives "a", "{0:x|y}" and "b".
    std::vector<string_view> parts;
    int depth = 0;
    std::size_t begin = 0;
    for (std::size_t i = 0; i < text.size(); ++i) {
        depth += text[i] == '{' ? 1 : text[i] == '}' ? -1 : 0;
        if (text[i] == '|' && depth == 0) {
            parts.push_back(text.substr(begin, i - begin));
            begin = i + 1;
        }
    }
    parts.push_back(text.substr(begin));
    return parts;
}

// Made for one Format call. The depth is shared by all nested calls of Write, and an exception
// leaves it raised, which does no harm because the writer ends with the call.
class Writer {
public:
    Writer(std::span<const TextArgument> arguments, const Culture& culture)
        : _arguments(arguments), _culture(culture) {}

    // The current value is what an empty selector means inside a list element or a chosen form. It
    // is null at the outermost level.
    std::string Write(string_view text, const TextArgument* current) {
        if (++_depth > 32)
            throw std::length_error("a text is nested too deeply");
        std::string result;
        for (std::size_t i = 0; i < text.size();) {
            const char letter = text[i];
            // Doubled braces have to be tested before placeholders: "{{0}}" writes "{0}" instead
            // of an argument.
            if ((letter == '{' || letter == '}') && i + 1 < text.size() && text[i + 1] == letter) {
                result += letter;
                i += 2;
            } else if (letter == '{') {
                const std::size_t end = EndOf(text, i);
                if (end != string_view::npos)
                    result += WriteItem(Parse(text.substr(i + 1, end - i - 1)), current);
                // A brace that is never closed is dropped alone, and the letters behind it are
                // written as plain text.
                i = end == string_view::npos ? i + 1 : end + 1;
            } else {
                result += letter;
                ++i;
            }
            // Checked after each step and in nested calls too, so a long list stops early instead
            // of growing without limit.
            if (result.size() > Formatter::LongestText)
                throw std::length_error("a formatted text is too long");
        }
        --_depth;
        return result;
    }

private:
    // Counts inner braces, so in "{0:l:{}|, }" the last brace is found and not the one of "{}".
    // The text at the given position has to be an opening brace.
    static std::size_t EndOf(string_view text, std::size_t open) {
        int depth = 0;
        for (std::size_t i = open; i < text.size(); ++i) {
            depth += text[i] == '{' ? 1 : text[i] == '}' ? -1 : 0;
            if (depth == 0)
                return i;
        }
        return string_view::npos;
    }

    const TextArgument* Select(string_view selector, const TextArgument* current) const {
        // Without a current value, "{}" means the first argument.
        if (selector.empty())
            return current ? current : _arguments.empty() ? nullptr : &_arguments[0];
        std::size_t place = 0;
        const auto [end, error] = std::from_chars(selector.data(), selector.data() + selector.size(), place);
        // The selector counts as a place only if all of it is a number; otherwise it is looked up
        // as a name.
        if (error == std::errc() && end == selector.data() + selector.size())
            return place < _arguments.size() ? &_arguments[place] : nullptr;
        // The current value comes first, so the names of a list element hide equal names in the
        // first argument.
        for (const TextArgument* holder : {current, _arguments.empty() ? nullptr : &_arguments[0]})
            if (holder)
                if (const auto* named = std::get_if<std::shared_ptr<const NamedArguments>>(&holder->Value))
                    if (const TextArgument* found = (*named)->Find(selector))
                        return found;
        return nullptr;
    }

    // Only numbers, dates and the elements of a list make use of the format. Values of a kind not
    // tested here, such as a set of names, give an empty text.
    std::string TextOf(const TextArgument& value, string_view format = {}) const {
        if (const auto* text = std::get_if<std::string>(&value.Value))
            return *text;
        if (const auto* number = std::get_if<std::int64_t>(&value.Value))
            return Decimal(*number).Format(format, _culture);
        if (const auto* number = std::get_if<double>(&value.Value))
            return Decimal(*number).Format(format, _culture);
        if (const auto* truth = std::get_if<bool>(&value.Value))
            return engine::Concat(*truth);
        if (const auto* date = std::get_if<TextArgument::Date>(&value.Value))
            return _culture.Format(DateTime(DateTime::duration(date->Ticks)),
                                   format.empty() ? "yyyy-MM-dd HH:mm" : format);
        std::string joined;
        if (const auto* list = std::get_if<TextArgument::List>(&value.Value))
            for (const TextArgument& element : *list)
                joined += (&element == list->data() ? "" : ", ") + TextOf(element, format);
        return joined;
    }

    std::string WriteItem(const Item& item, const TextArgument* current) {
        const TextArgument* value = Select(item.Selector, current);
        if (!value)
            return {};
        double number = 0;
        const bool isNumber = value->AsNumber(number);
        // The value is joined with a no-break space, so a line does not wrap between "Lv." and the
        // number.
        if (item.Name == "lv")
            return "Lv.\u00A0" + TextOf(*value);
        if (item.Name == "l" || item.Name == "list")
            return WriteList(item, *value);
        if (item.Name == "choose" || item.Name == "c")
            return Choose(item, *value);
        // The number becomes the current value: "{0:plural:{} apple|{} apples}" writes "2 apples"
        // for 2. A value that is no number writes nothing.
        if (item.Name == "plural" || item.Name == "p")
            return isNumber ? Write(Plural(Split(item.Format), number), value) : std::string();
        if (item.Name == "ko")
            return WriteParticle(item.Options, item.Format, *value);
        // The names left at this point are day, hour, min, sec and xxx, which are passed on as
        // they are.
        if (!item.Name.empty())
            return isNumber ? TimedeltaFormatter::FormatTimedelta(number, 2, item.Name) : std::string();

        if (item.Format.empty())
            return TextOf(*value);
        // Without a name the format is tried as a particle, then as plural forms, and last as a
        // number or date format. For "책", "{0:을}" writes "책을" and "{0:-을}" only "을". Formats such
        // as "N0" pass the first test because the converter returns an empty text for them.
        const bool isAlone = item.Format.starts_with('-');
        const std::string particle =
            Hangul::ParticleConverter(item.Format.substr(isAlone), Hangul::EvaluateSyllable(TextOf(*value)));
        if (!particle.empty())
            return isAlone ? particle : TextOf(*value) + particle;
        if (const auto forms = Split(item.Format); isNumber && forms.size() > 1)
            return Write(Plural(forms, number), value);
        return TextOf(*value, item.Format);
    }

    // "{0:ko(을):<em>{}</em>}": the particle behind a form of one's own.
    std::string WriteParticle(string_view particle, string_view format, const TextArgument& value) {
        const std::string form = Hangul::ParticleConverter(particle, Hangul::EvaluateSyllable(TextOf(value)));
        return (format.empty() ? TextOf(value) : Write(format, &value)) + form;
    }

    // "{0:l:{}|, | and }" writes "a, b and c": the second part stands between elements, the third
    // before the last one. With two elements only the third is used. A value that is no list is
    // written plainly.
    std::string WriteList(const Item& item, const TextArgument& value) {
        const auto* list = std::get_if<TextArgument::List>(&value.Value);
        if (!list)
            return TextOf(value);
        const auto parts = Split(item.Format);
        const string_view between = parts.size() > 1 ? parts[1] : string_view();
        const string_view last = parts.size() > 2 ? parts[2] : between;
        std::string text;
        for (std::size_t i = 0; i < list->size(); ++i) {
            if (i > 0)
                text += i + 1 == list->size() ? last : between;
            text += parts[0].empty() ? TextOf((*list)[i]) : Write(parts[0], &(*list)[i]);
        }
        return text;
    }

    // With "choose(1|2):one|two|many", 2 is found at place 1 and gives "two". A value that is not
    // found gets the place behind the last choice, here 2, so an extra form serves as the default.
    // Without one, nothing is written.
    std::string Choose(const Item& item, const TextArgument& value) {
        const auto choices = Split(item.Options);
        const auto forms = Split(item.Format);
        const auto found = std::find(choices.begin(), choices.end(), TextOf(value));
        const auto place = static_cast<std::size_t>(found - choices.begin());
        return place < forms.size() ? Write(forms[place], &value) : std::string();
    }

    // Two forms: one, many. Three: none, one, many.
    static string_view Plural(const std::vector<string_view>& forms, double number) {
        if (forms.size() == 1)
            return forms[0];
        if (forms.size() == 2)
            return forms[number == 1 ? 0 : 1];
        return forms[number == 0 ? 0 : number == 1 ? 1 : 2];
    }

    std::span<const TextArgument> _arguments;
    const Culture& _culture;
    int _depth = 0;
};
}

std::string Formatter::Format(string_view text, std::span<const TextArgument> arguments, const Culture& culture) {
    return Writer(arguments, culture).Write(text, nullptr);
}
}
