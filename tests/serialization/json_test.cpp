#include "serialization/json.h"

#include <gtest/gtest.h>

#include "serialization/registry.h"
#include "serialization/values.h"

namespace {

ENUM(Wing, left = 3, right = 4)

struct Weather {
    int wind = 1, rain = 2;
    FIELDS(Weather, wind, rain)
};

struct Pass {
    using Family = Pass;
    virtual ~Pass() = default;
    FIELDS(Pass)
};
struct Cross : Pass {
    Wing from = Wing::left;
    FIELDS_WITH_BASE(Cross, Pass, from)
};

struct Settings {
    int64_t id = 7;
    uint8_t small = 1;
    float factor = 0.1f;
    bool on = false;
    XNumber speed = 3;
    XVector2 spot;
    vec2 tilt{1, -2.5f};
    std::string name = "a \"b\"\n\x01 é";
    std::vector<int> steps{1, 2, 3};
    std::array<Wing, 2> wings{Wing::left, Wing::right};
    Weather weather{5, 6};
    std::optional<Weather> next;
    std::unique_ptr<Pass> pass;
    int computed = 0;
    FIELDS(Settings, id, small, factor, on, speed, spot, tilt, name, steps, wings, weather, next, pass,
           (computed, .json = "result", .writtenToJson = false))
};

}  // namespace

TEST(Json, ARecordIsAnObjectOfItsFields) {
    registerRecords<Cross>();
    Settings settings;
    settings.pass = std::make_unique<Cross>();
    EXPECT_EQ(XJsonUtility::ToJson(settings),
              R"({"id":7,"small":1,"factor":0.1,"on":false,"speed":{"raw":3072},"spot":{"x":{"raw":0},"y":{"raw":0}},)"
              R"("tilt":{"x":1.0,"y":-2.5},"name":"a \"b\"\n\u0001 é","steps":[1,2,3],"wings":[3,4],)"
              R"("weather":{"wind":5,"rain":6},"next":null,"pass":{"$type":"Cross","from":3}})");
    EXPECT_EQ(XJsonUtility::ToJson_Pretty(std::vector<Weather>{{1, 2}}), "[\n  {\n    \"wind\": 1,\n    \"rain\": 2\n  }\n]");
    EXPECT_EQ(XJsonUtility::ToJson(XJsonUtility::FromJson<Settings>(XJsonUtility::ToJson_Pretty(settings))), XJsonUtility::ToJson(settings));
}

TEST(Json, ReadingReplacesWhatIsThereAndKeepsWhatIsMissing) {
    const auto settings = XJsonUtility::FromJson<Settings>(R"({ // written by hand
        "steps": [9], "weather": {"rain": 8}, "speed": {"raw": "2048"}, "small": 2.0, "on": 1, "result": 4, "other": [{}],
        "wings": ["right"], "name": null, "next": {}, "id": "-5" })");
    EXPECT_EQ(settings.steps, std::vector<int>{9});
    EXPECT_EQ(settings.weather.wind, 1);               // the inner record is a new one
    EXPECT_EQ(settings.weather.rain, 8);
    EXPECT_EQ(settings.speed, XNumber(2));
    EXPECT_TRUE(settings.small == 2 && settings.on && settings.computed == 4 && settings.id == -5);
    EXPECT_EQ(settings.wings[0], Wing::right);
    EXPECT_EQ(settings.name, "");
    EXPECT_EQ(settings.next->rain, 2);
    EXPECT_EQ(settings.factor, 0.1f);
}

TEST(Json, TakesDecimalsAsPeopleWriteThem) {
    const struct { const char* text; int raw; } cases[] = {
        {"0.1", 102}, {"-9.8", -10035}, {"-0.5", -512}, {"2", 2048}, {"1.9999", 2046}, {"1e-9", 0}, {R"({"raw":5})", 5},
    };
    for (const auto& [text, raw] : cases) EXPECT_EQ(XJsonUtility::FromJson<XNumber>(text).raw, raw) << text;
    EXPECT_EQ(XJsonUtility::FromJson<XVector2>(R"({"x":1.5,"y":{"raw":1}})"), XVector2(1.5_x, XNumber::epsilon));
    EXPECT_THROW(XJsonUtility::FromJson<XNumber>("2097152"), JsonError);
    EXPECT_THROW(XJsonUtility::FromJson<XNumShort>("40"), JsonError);
}

TEST(Json, MergingKeepsWhatInnerRecordsDoNotName) {
    Settings settings;
    settings.next = Weather{7, 8};
    std::vector<std::string> unknown;
    mergeJson(parseJson(R"({"weather":{"rain":9,"snow":1},"steps":[4],"next":{"wind":3}})"), typeOf<Settings>, &settings, "", &unknown);
    EXPECT_EQ(settings.weather.wind, 5);
    EXPECT_EQ(settings.weather.rain, 9);
    EXPECT_TRUE(settings.next->wind == 3 && settings.next->rain == 8);
    EXPECT_EQ(settings.steps, std::vector{4});
    EXPECT_EQ(unknown, std::vector<std::string>{"weather.snow"});
}

TEST(Json, ErrorsNameThePlace) {
    const std::pair<std::string, const char*> cases[] = {
        {R"({"id": 1,, })", "a.json: parse error at line 1, column 10: syntax error while parsing object key - unexpected ','; expected string literal"},
        {R"({"steps": [1, "x"]})", "a.json: steps[1]: not a whole number"},
        {R"({"small": 300})", "a.json: small: a number out of range"},
        {R"({"spot": {"x": {"raw": []}}})", "a.json: spot.x.raw: not a whole number"},
        {R"({"wings": [3, 4, 3]})", "a.json: wings: more than 2 items"},
        {R"({"pass": {"$type": "Weather"}})", "a.json: pass: no Pass has the name \"Weather\""},
        {R"([])", "a.json: not an object"},
        {std::string(100'000, '['), "a.json: nested too deeply"},
    };
    for (const auto& [text, error] : cases) {
        try {
            XJsonUtility::FromJson<Settings>(text, "a.json");
            ADD_FAILURE() << error;
        } catch (const JsonError& caught) {
            EXPECT_STREQ(caught.what(), error);
        }
    }
}

TEST(Json, FreeValues) {
    const Json json = parseJson(R"({"a": [1, "2", 18446744073709551615, null], "b": {"c": true}, "a2": 1e3})");
    EXPECT_EQ(json["a"][1].asInt(), 2);
    EXPECT_EQ(json["a"][9]["none"].asText("-"), "-");
    EXPECT_TRUE(json["b"]["c"].asBool());
    EXPECT_EQ(toJson(json), R"({"a":[1,"2",18446744073709551615,null],"b":{"c":true},"a2":1000.0})");
    Json made;
    made.set("list", Json().add(1).add("x")).set("half", 0.5);
    EXPECT_EQ(toJson(made), R"({"list":[1,"x"],"half":0.5})");
}
