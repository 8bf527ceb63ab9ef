#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "net/protocol/friend_messages.h"
#include "scripting/lua_helper.h"
#include "scripting/script.h"
#include "serialization/data_files.h"

using namespace msg_struct;
namespace fs = std::filesystem;

TEST(MessagesInScripts, AreReadAndMadeByTheNamesOfTheirFields) {
    const fs::path folder = fs::temp_directory_path() / ("messages_test" + std::to_string(getpid()));
    DataFiles::init(true, folder.string(), "");
    const auto write = [](const std::string& name, std::string_view text) {
        ASSERT_TRUE(XLz4File::writeString(ResPath::ResRoot01 + "LuaScripts/" + name + ".lua", text));
    };
    write("Global", "Global = { search_paths = {'services'} }");
    write("services/Friends", R"(
        local Friends = {}
        function Friends:greet(news) return news.friend.player.nickName .. news.friend.player.avatarBoxID end
        function Friends:ask(id) return { playerID = id, name = "Mira" } end
        return Friends)");
    LuaHelper::init(true, true);

    s2cBeFriend news;
    news.friend_.emplace().player.emplace().nickName = "Mira";
    EXPECT_EQ(callService<std::string>("Friends", "greet", decode<s2cBeFriend>(encode(news))), "Mira1");
    const auto question = callService<c2sReqBeFriend>("Friends", "ask", 300);
    ASSERT_TRUE(question);
    EXPECT_EQ(encode(*question), (std::vector<uint8_t>{0x08, 0xAC, 0x02, 0x12, 4, 'M', 'i', 'r', 'a'}));

    LuaHelper::close();
    fs::remove_all(folder);
}
