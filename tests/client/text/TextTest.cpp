/*
 * Exercises the texts of the client: patterns with Korean particles, numbers, dates and durations,
 * translation by catalogue, translatable design data, the download of catalogues and the names of
 * shared terms. Catalogue and locale are global, so the fixture resets both before and after each
 * of its tests. Where translations are needed, a small source is compiled by msgfmt, which must be
 * installed, and the bytes go to T, to Catalogue or into a faked HTTP answer. Elsewhere the Korean
 * source texts come out as they are.
 */
#include <cstdlib>
#include <fstream>
#include <sstream>

#include "core/GettextType.h"
#include "core/Times.h"
#include "engine/types/Json.h"
#include "engine/types/Type.h"
#include "gamedata/Skills.h"
#include "shared/Ability.h"
#include "shared/Artifact.h"
#include "shared/Chat.h"
#include "shared/Clan.h"
#include "shared/Economy.h"
#include "shared/Estate.h"
#include "shared/Faction.h"
#include "shared/Player.h"
#include "shared/Region.h"
#include "shared/Skill.h"
#include "start/GameManager.h"
#include "tests/support/TestApp.h"
#include "text/Catalogue.h"
#include "text/Culture.h"
#include "text/LocalizeSystem.h"
#include "text/LocalizeUtil.h"
#include "text/ManualTranslator.h"
#include "text/NumberFormat.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"

namespace {

using L10N::Catalogue;
using L10N::T;
using L10N::TimedeltaFormatter;

// What gettext's own compiler makes of some entries.
std::string Compiled(const std::string& entries) {
    const TemporaryFolder folder;
    const std::string file = (folder.Path / "messages").string();
    // The entry with the empty msgid is the header of a catalogue; it declares the charset of the
    // Korean entries that follow. The stream is a temporary, so the file is written and closed
    // before msgfmt opens it.
    std::ofstream(file) << "msgid \"\"\nmsgstr \"Content-Type: text/plain; charset=UTF-8\\n\"\n" << entries;
    EXPECT_EQ(std::system(("msgfmt -o " + file + ".mo " + file).c_str()), 0);
    std::ostringstream content;
    content << std::ifstream(file + ".mo", std::ios::binary).rdbuf();
    return content.str();
}

class Texts : public testing::Test {
protected:
    Texts() { ForgetLanguage(); }  // of the tests before
    ~Texts() override { ForgetLanguage(); }

    static void ForgetLanguage() {
        T::InstallCatalog("");
        LocalizeSystem::Locale.clear();
    }
};

// A particle follows the last sound of the value: 책 ends in a consonant and takes 을, 사과 in a vowel
// and takes 를. After ㄹ, as in 길, 으로 is shortened too. Digits count as they are read: 10 (십) takes
// 을, 2 (이) takes 를. Brackets and punctuation at the end are passed over, so 곰(새끼) takes 은 because
// of 곰. For axe the sound isn't known and both forms are written.
TEST_F(Texts, ChooseTheParticleThatFits) {
    const struct {
        // Value fills place 0 of Text. A minus before the particle gives the particle without the
        // value. The form ko(을) with a pattern of its own wraps only the value, so 을 lands behind
        // the closing tag.
        const char *Text, *Value, *Result;
    } cases[] = {
        {"{0:을}", "책", "책을"},         {"{0:을}", "사과", "사과를"},
        {"{0:으로}", "길", "길로"},       {"{0:으로}", "책", "책으로"},
        {"{0:와}", "책", "책과"},         {"{0:-이}", "사과", "가"},
        {"{0:을}", "10", "10을"},         {"{0:을}", "2", "2를"},
        {"{0:을}", "Lv.10", "Lv.10을"},   {"{0:은}", "곰(새끼)", "곰(새끼)은"},
        {"{0:을}", "100!", "100!을"},     {"{0:도}", "책", "책도"},
        {"{0:이다}", "사과", "사과다"},   {"{0:였다}", "책", "책이었다"},
        {"{0:였다}", "사과", "사과였다"}, {"{0:을}", "axe", "axe을(를)"},
        {"{0:으로}", "axe", "axe(으)로"}, {"{0:(이)라는}", "책", "책이라는"},
        {"{0:에게}", "미아", "미아에게"}, {"{0:ko(을):<em>{}</em>}", "책", "<em>책</em>을"},
        {"{0:ko:을}", "책", "책을"},
    };
    for (const auto& [text, value, result] : cases)
        EXPECT_EQ(T::Format(text, value), result) << text;
}

TEST_F(Texts, FillNumbersListsAndNames) {
    // P0 multiplies by 100 and rounds, 25.6 to 26%; 0.# rounds 2.04 to 2.0 and then drops the
    // zero.
    EXPECT_EQ(T::_("{0:N0}원, {1:P0}, {2:0.#}", 1234567, 0.256, 2.04), "1,234,567원, 26%, 2");
    // The sections between semicolons are for positive, negative and zero values. F1 rounds a half
    // away from zero, 2.25 to 2.3.
    EXPECT_EQ(T::_("{0:+0;-0} {1:+0;-0;0} {2:0000} {3:F1}", -3, 0, 42, 2.25), "-3 0 0042 2.3");
    EXPECT_EQ(T::_("{0:m}, {0:yyyy/MM/dd}", Times::UnixTimeToDateTimeUtc(0)), "January 01, 1970/01/01");
    // The list format takes a single value as a list of one.
    EXPECT_EQ(T::_("{0:lv:} {0:l:{}|, }", 3), "Lv.\u00A03 3");
    EXPECT_EQ(T::_("{0:l:<{}>|, }", std::vector<std::string>{"도끼", "밧줄"}), "<도끼>, <밧줄>");
    // The value is looked up among the numbers of choose; 5 is neither 1 nor 2 and gets the last
    // word.
    EXPECT_EQ(T::_("{0} {0:apple|apples}, {1:choose(1|2):one|two|many}", 2, 5), "2 apples, many");
    EXPECT_EQ(T::_("{name:이} {count}개", L10N::NamedArguments{{"name", "곰"}, {"count", 3}}), "곰이 3개");
    EXPECT_EQ(T::_("{{0}} {9} {0 left", 1), "{0}  0 left") << "what is faulty is left out";
}

// Rounding has to work on a shortened decimal form, not on the binary value: 0.1 + 0.2 is
// 0.30000000000000004 as a double but shows 0.3, and 1.005 is stored slightly below itself but
// still becomes 1.01. A value that rounds to zero loses its minus, as -0.04 does, and an overflow
// to infinity shows as ∞.
TEST_F(Texts, ShowNumbersAsPeopleWriteThem) {
    const struct {
        double Number;
        const char *Pattern, *Text;
    } cases[] = {{0.1 + 0.2, "", "0.3"}, {-0.001, "", "-0.001"},   {1e15, "", "1000000000000000"},
                 {1.005, "F2", "1.01"},  {9.996, "0.##", "10"},    {-0.04, "0.#", "0"},
                 {0.05, "0.##%", "5%"},  {0.5, "+#;-#", "+1"},     {1234567.891, "#,0.0", "1,234,567.9"},
                 {0.25, ".0", ".3"},     {12, "p1", "1,200.0%"},   {-7, "D3", "-007"},
                 {0, "0.0", "0.0"},      {1e300 * 1e10, "N0", "∞"}};
    for (const auto& [number, pattern, text] : cases)
        EXPECT_EQ(L10N::Decimal(number).Format(pattern, L10N::Culture::Invariant), text) << number << ' ' << pattern;
    // The integer is 2^53 + 1, which a double can't hold, so 64-bit integers must not pass through
    // one. The float must show its own short digits, not those it gets when widened to a double.
    EXPECT_EQ(T::Format("{0} {1:N0}", 0.1f, std::int64_t{9007199254740993}), "0.1 9,007,199,254,740,993");
    EXPECT_EQ(L10N::Decimal(1234.5).Format("N1", L10N::Culture::Of("id_ID")), "1.234,5");
}

TEST_F(Texts, SayDaysAsTheLanguageDoes) {
    // Day and month differ, so that their order shows: 3/7 in American English, 7 Maret in
    // Indonesian.
    const DateTime moment = std::chrono::local_days(std::chrono::year(2026) / 3 / 7) + std::chrono::minutes(9 * 60 + 5);
    for (const auto& [locale, pattern, text] :
         {std::tuple("ko_KR", "g", "2026-03-07 09:05"), {"en_US", "g", "3/7/2026 09:05"}, {"id_ID", "m", "7 Maret"}})
        EXPECT_EQ(L10N::Culture::Of(locale).Format(moment, pattern), text);
}

// Scope limits how many units are shown and Granularity names the smallest. The last unit shown is
// rounded and carries upwards: 59.5 minutes become 60 and so 1시간, 23.5 hours with a scope of 1
// become 1일. 3725 s are 1 h 2 min 5 s; a scope of 2 drops the 5 s. NaN counts as zero.
TEST_F(Texts, SayDurationsInTheLargestUnits) {
    const struct {
        double Seconds;
        int Scope;
        const char *Granularity, *Text;
    } cases[] = {{12000, 2, "sec", "3시간 20분"},
                 {3725, 2, "sec", "1시간 2분"},
                 {59.5 * 60, 2, "min", "1시간"},
                 {90061, 2, "min", "1일 1시간"},
                 {45, 2, "min", "1분"},
                 {23.5 * 3600, 1, "sec", "1일"},
                 {0, 2, "sec", "0초"},
                 {-5, 2, "sec", "-5초"},
                 {0, 2, "xxx", ""},
                 {NAN, 2, "sec", "0초"}};
    for (const auto& [seconds, scope, granularity, text] : cases)
        EXPECT_EQ(TimedeltaFormatter::FormatTimedelta(seconds, scope, granularity), text) << seconds;
    // CurrentMinUnit speaks of the latest call, so one with a known result is made first: its
    // smallest unit shown is the minute, 60 s.
    TimedeltaFormatter::FormatTimedelta(3725, 2, "sec");
    EXPECT_EQ(TimedeltaFormatter::CurrentMinUnit(), 60);
    // Hours appear only when there are some, and they don't turn into days.
    EXPECT_EQ(TimedeltaFormatter::ColonFormatTimedelta(3599), "59:59");
    EXPECT_EQ(TimedeltaFormatter::ColonFormatTimedelta(25 * 3600), "25:00:00");
}

TEST_F(Texts, AreTranslatedAlsoInAContext) {
    T::InstallCatalog(Compiled(R"(
                          msgid "배"
                          msgstr "ship"
                          msgctxt "과일"
                          msgid "배"
                          msgstr "pear"
                          msgid "{n}명"
                          msgid_plural "{n}명들"
                          msgstr[0] "{n} person"
                          msgstr[1] "{n} people")"),
                      "en_US");
    EXPECT_EQ(T::_("배"), "ship");
    // Asked without a count, an entry with a plural gives its first form.
    EXPECT_EQ(T::_("{n}명"), "{n} person");
    EXPECT_EQ(T::GetParticularString("과일", "배"), "pear");
    EXPECT_EQ(T::_(""), "");
    // Gettext joins context and id with the byte 4; the text before it is the context.
    EXPECT_EQ(T::ParseMsgIdAndGetString(std::string("과일\x04") + "배"), "pear");
    // A context without an entry gives back the bare id, not the translation that the id has
    // outside of contexts, which would be "ship".
    EXPECT_EQ(T::ParseMsgIdAndGetString(std::string("새\x04") + "배"), "배");
}

TEST_F(Texts, RefuseDamagedCatalogues) {
    const std::string whole = Compiled(R"(msgid "a" msgstr "b" msgid "c" msgstr "d")");
    // Each cut must be noticed while loading; the full length is left out because that catalogue
    // is valid.
    for (std::size_t length = 0; length < whole.size(); ++length)
        EXPECT_THROW(Catalogue(whole.substr(0, length)), std::runtime_error) << length;
    // One changed byte may still leave a readable catalogue, for instance when it hits a letter of
    // a translation. Both a normal return and a runtime_error are therefore fine; another
    // exception or a crash fails the test. Find is called so that a damaged table is also
    // searched, not just loaded.
    for (std::size_t at = 0; at < whole.size(); ++at) {
        std::string damaged = whole;
        damaged[at] = '\x7f';
        try {
            Catalogue(std::move(damaged)).Find("a");
        } catch (const std::runtime_error&) {
        }
    }
}

TEST_F(Texts, InDesignDataAreTranslatedAsTheyAreRead) {
    T::InstallCatalog(Compiled(R"(msgid "{n}의 집" msgstr "{n}'s house")"), "en_US");
    const auto read = [](const char* json) {
        Gettext text;
        engine::ReadJson(engine::TypeOf<Gettext>(), engine::JsonDocument(json).Root(), &text);
        return std::string(text);
    };
    // A plain string is taken literally, even though the catalogue has an entry for it.
    EXPECT_EQ(read(R"("{n}의 집")"), "{n}의 집");
    // An object with one key is a text to translate, and its value holds the arguments by name. An
    // argument may be such an object again; the inner text is then translated first and filled
    // into the outer one.
    EXPECT_EQ(read(R"({"{n}의 집": {"n": "Mia"}})"), "Mia's house");
    EXPECT_EQ(read(R"({"{n}의 집": {"n": {"{n}의 집": {"n": "Mia"}}}})"), "Mia's house's house");
    // Refused are other kinds of values, objects with no key or with two, and an argument that is
    // given twice.
    for (const char* json : {"3", "null", "{}", R"({"a": null, "b": null})", R"({"a": {"n": 1, "n": 2}})"})
        EXPECT_THROW(read(json), engine::JsonError) << json;
    // Each round wraps the text into the argument of another. At a thousand levels the reader must
    // give up with an error instead of following them all down.
    std::string endless = "1";
    for (int i = 0; i < 1000; ++i)
        endless = R"({"a": {"n": )" + endless + "}}";
    EXPECT_THROW(read(endless.c_str()), engine::JsonError);
}

// Has nothing of its own; the routine just needs a component to run on.
class Loader : public engine::Component {};

TEST_F(Texts, AreFetchedFiveTimesAtMostAndForTheLanguageInUse) {
    TestApp app;
    auto& loader = app.Objects().Create("loader").AddComponent<Loader>();
    GameManager::SetCluster("", "http://gateway");
    // The request succeeds but its content is no catalogue, which has to count as a failed attempt
    // like any other. Ten seconds are enough for all five.
    app.Http.Answer("/i18n/en_US/", "no catalogue");
    LocalizeSystem::SetLocale("en_US");
    loader.StartRoutine(LocalizeSystem::LoadI18N());
    app.Run(10);
    EXPECT_EQ(app.Http.Sent.size(), 5u);
    EXPECT_EQ(LocalizeSystem::DownloadL10NState, LocalizeSystem::DownloadState::Failed);

    loader.StartRoutine(LocalizeSystem::LoadI18N());
    // The language changes after the routine was started and before the next frame. What ends up
    // installed must be the Indonesian catalogue, not the one for the language at the start.
    LocalizeSystem::SetLocale("id_ID");
    app.Http.Answer("/i18n/id_ID/", Compiled(R"(msgid "배" msgstr "kapal")"));
    app.Frames(5);
    EXPECT_EQ(LocalizeSystem::DownloadL10NState, LocalizeSystem::DownloadState::Succeed);
    EXPECT_EQ(T::_("배"), "kapal");
}

TEST_F(Texts, BeforeLoginDependOnTheLocaleAlone) {
    EXPECT_EQ(L10N::ManualTranslator::Confirm(), "OK");
    LocalizeSystem::Locale = "zh_CN";
    EXPECT_EQ(L10N::ManualTranslator::Confirm(), "确定");
    // This text comes in English even for a Chinese locale.
    EXPECT_EQ(L10N::ManualTranslator::Loading(), "Checking...");
}

TEST_F(Texts, NameWhatPlayersSeeOfTheServersTerms) {
    using namespace Shared;
    // Whoever adds a member to one of these enumerations must add its text as well, or this loop
    // fails; only members called Invalid or None may go without.
    for (const engine::Type* type :
         {&Ability::BasicReflection, &Ability::DerivedReflection, &Skill::CategoryReflection, &Region::RoleReflection,
          &Region::BiomeReflection, &Player::JobReflection, &Faction::FactionTypeReflection,
          &Economy::CurrencyReflection, &Chat::ChannelTypeReflection, &Clan::PermissionsReflection,
          &Estate::AccessRightsReflection, &Artifact::FitnessReflection})
        for (const engine::Enumerator& member : type->Enumerators)
            EXPECT_TRUE(member.Name == "Invalid" || member.Name == "None" ||
                        LocalizeSystem::Has(LocalizeUtil::GetKey(*type, member.Value)))
                << member.Name;
    EXPECT_EQ(T::GetName(Economy::Currency::TStone), "티스톤");
    EXPECT_EQ(LocalizeSystem::Get("#shared.economy.CURRENCY.tstone"), "티스톤");
    // A key without a text is returned as it is, so a gap shows on the screen.
    EXPECT_EQ(LocalizeSystem::Get("#nothing"), "#nothing");
}

TEST_F(Texts, TellWhatModifiersChange) {
    using namespace Shared::Ability;
    // Ratio shows a value as a percentage, 0.05 as 5%. With inverse the sign is turned, so -2 is
    // told as an increase by 2. Replace sets a value instead of adding to it and gets an equals
    // sign. A modifier that isn't in the table shows its bare number and has no description.
    const auto table = std::make_shared<Yaml::SkillModifierYaml>();
    (*table)["attack"] = {.name = "공격력", .increase_type = IncreaseType::Ratio};
    (*table)["delay"] = {.name = "작업 시간", .inverse = true};
    (*table)["speed"] = {.name = "속도", .apply_type = ApplyType::Replace};
    Yaml::SkillModifierYaml::Initialize(table);
    const struct {
        const char* Modifier;
        float Value;
        const char *Short, *Signed, *Told;
    } cases[] = {
        {"attack", 0.05f, "+5%", "공격력 +5%", "공격력 5% 증가"},
        {"attack", -0.125f, "-12.5%", "공격력 -12.5%", "공격력 12.5% 감소"},
        {"delay", -2, "+2", "작업 시간 +2", "작업 시간 2 증가"},
        {"speed", 1.5f, "=1.5", "속도 =1.5", "속도 1.5"},
        {"attack", 0, "0", "", ""},
        {"unknown", 0.1f, "0.1", "", ""},
    };
    for (const auto& [modifier, value, brief, withSign, told] : cases) {
        EXPECT_EQ(LocalizeUtil::GetModifierValueString(modifier, value), brief);
        EXPECT_EQ(LocalizeUtil::GetModifierDescription(modifier, value, true), withSign);
        EXPECT_EQ(LocalizeUtil::GetModifierDescription(modifier, value, false), told);
    }
    EXPECT_EQ(LocalizeUtil::GetModifierName("unknown"), "unknown");
    // The table is global; an empty one is put back so that later tests don't see these entries.
    Yaml::SkillModifierYaml::Initialize(std::make_shared<Yaml::SkillModifierYaml>());
}
}
