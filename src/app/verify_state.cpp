#include "app/verify_state.h"

#include <unistd.h>

#include "animation/motions.h"
#include "app/frames/record_file.h"
#include "app/game_manager.h"
#include "config/settings/login.h"
#include "config/settings/verify.h"
#include "core/tasks.h"
#include "engine/device.h"
#include "match/requirements.h"
#include "modules/module.h"
#include "net/services/looks.h"
#include "net/services/verification.h"
#include "net/transport/redis.h"
#include "serialization/binary.h"
#include "serialization/data_files.h"
#include "serialization/json.h"

static Routine modulesStarted() {
    co_await ModuleManager::onStartCor();
    co_await QAVMotionModule::Instance().loaded();
    requireMatchData();
}

/// Without its data the program would stand there for ever, and whoever has started it would think that it works.
static void endWithFailure() {
    logCurrentException("verification");
    GameManager::failure = std::current_exception();
    engine::app().quit();
}

// ---- the server ----

void GameVerifyState::onEnter(const std::any&) {
    GameManager::noGraphic = true;
    VerifyConfig& server = VerifyConfig::Singleton();
    const std::vector<std::string>& arguments = engine::app().arguments;
    const auto number = [](const std::string& text) {
        const int value = std::atoi(text.c_str());
        return value > 0 ? value : throw std::invalid_argument("no number: " + text);
    };
    for (size_t i = 0; i + 1 < arguments.size(); ++i) {
        if (arguments[i] == "-ip") server.ip = arguments[i + 1];
        if (arguments[i] == "-port") server.port = number(arguments[i + 1]);
        if (arguments[i] == "-bufSize") server.bufferSize = number(arguments[i + 1]);
    }
    XCoroutineManager::Singleton().startCoroutine(serve());
}

/// Until the server has done it: it may be started anew, or the line be cut, while a match is played.
static Routine insist(XRedis& redis, std::string command, std::vector<std::string> arguments, XRedis::Reply& reply) {
    while (true) {
        co_await redis.SendCommandAsync(command, arguments, reply);
        if (reply.isDone()) co_return;
        XLogger::LogError("Redis返回数据为null");
        co_await seconds(1);
    }
}

static std::string ownName() {
    char host[256] = "";
    gethostname(host, sizeof host - 1);
    return formatText("{0}.{1}", std::string(host), getpid());
}

Routine GameVerifyState::serve() {
    try {
        co_await modulesStarted();
    } catch (...) {
        endWithFailure();
        co_return;
    }
    const VerifyConfig& server = VerifyConfig::Singleton();
    XRedis redis(server.ip, server.port, size_t(server.bufferSize));
    const std::string version = LoginConfig::Singleton().version, jobs = "List.Verify." + version, verdicts = "List.Verify.Result";
    XLogger::LogFormat("version:{0}, pop:{1}, push:{2}", version, jobs, verdicts);
    // Until its verdict is there, a job lies in a list of this process. So none is lost that is handed into a line just cut.
    const std::string taken = formatText("{0}.{1}", jobs, ownName());
    // A job may bring this process down, and a new one with its name would take it again: so it is counted how often.
    const std::string begun = taken + ".begun";
    constexpr size_t mostAttempts = 3;
    // The last of that list is the one to play: before it lies at most what was too long to be read.
    const std::vector<std::string> own{taken, "-1"}, next{jobs, taken, "left", "right", "10"}, attempt{begun, "x"}, attempts{begun},
        done{taken, begun};
    XRedis::Reply reply;
    XLogger::Log("准备验证...");
    while (true) {
        co_await insist(redis, "lindex", own, reply);
        if (!reply.content) co_await redis.SendCommandAsync("blmove", next, reply);       // waits for one, 10 s at most
        if (!reply.isDone()) co_await seconds(1);
        if (!reply.content) continue;
        XLogger::Log("收到待校验数据");
        Reader in(*reply.content);
        VerifyResultData job = read<VerifyResultData>(in);
        if (in.ok()) {
            co_await insist(redis, "append", attempt, reply);
            co_await insist(redis, "get", attempts, reply);
            if (reply.content && reply.content->size() > mostAttempts) {
                XLogger::LogErrorFormat("MatchUID:{0} has brought the verification down {1} times", job.MatchUID, mostAttempts);
                job.KeyDataResult = {.Version = version};
            } else {
                verifyMatch(job, version);
            }
            Writer out;
            write(out, job);
            const std::vector<std::string> verdict{verdicts, std::string(out.bytes().begin(), out.bytes().end())};
            co_await insist(redis, "rpush", verdict, reply);
        } else {
            XLogger::LogErrorFormat("a job for the verification: {0}", in.error());
        }
        co_await insist(redis, "del", done, reply);
        XLogger::Log("准备验证...");
    }
}

// ---- one job from a file ----

/// The record knows no looks: one side plays in red, the other in yellow.
static void dress(TeamInfo& team, const char* name, int emblem, colour kit) {
    team.name = name;
    team.emblem = looks::emblemInfo(emblem);
    team.sponsor.sponsorId = team.sponsorGK.sponsorId = emblem;
    team.avatarBoxID = 1;
    team.cloth = team.clothGK = {.colors = std::vector(10, kit), .clothId = 6, .sponsorId = 3};
}

static RecordInfo watchable(const VerifyResultData& job) {
    const VerifyMatchData& data = job.Record_;
    RecordInfo record{.matchInfo = getMatchInfo(job)};
    dress(*record.matchInfo.teamA, "TeamA", 1, {1, 0, 0, 1});
    dress(*record.matchInfo.teamB, "TeamB", 3, {1, 0.9215686f, 0.0156863f, 1});
    for (size_t i = 0; i < data.Frames.size(); ++i) record.frameList.push_back(getFrameInfo(data.Frames[i], int(i)));
    return record;
}

void GameJudgeState::onEnter(const std::any&) {
    GameManager::noGraphic = true;
    XCoroutineManager::Singleton().startCoroutine(judge(ResPath::Records + GameManager::Singleton().recordName));
}

Routine GameJudgeState::judge(std::string file) {
    try {
        co_await modulesStarted();
    } catch (...) {
        endWithFailure();
        co_return;
    }
    const std::optional<Bytes> bytes = XFile::loadBytes(file + ".rep");
    if (!bytes) co_return;
    Reader in(*bytes);
    VerifyResultData job = read<VerifyResultData>(in);
    if (!in.ok()) throw std::runtime_error(file + ".rep: " + in.error());
    const RecordInfo record = watchable(job);
    writeRecordFile(file + "_src.rep", record);
    XFile::WriteAllText(file + "_src.json", XJsonUtility::ToJson_Pretty(record));
    verifyMatch(job, "");
}
