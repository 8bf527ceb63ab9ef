// One name, one type. Types are global here, and two of one name in two source files are one to the linker: objects of
// this one get built by the functions of that one, without a word. What a single file uses belongs in an unnamed
// namespace.
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <sstream>

namespace fs = std::filesystem;

/// The code without its comments and texts.
static std::string bare(const std::string& code) {
    std::string left;
    for (size_t i = 0; i < code.size(); ++i) {
        const auto skipBehind = [&](const std::string& end) {
            i = std::min(code.find(end, i + 2), code.size()) + end.size() - 1;
        };
        if (code.compare(i, 2, "//") == 0) skipBehind("\n");
        else if (code.compare(i, 2, "/*") == 0) skipBehind("*/");
        else if (code.compare(i, 2, "R\"") == 0) skipBehind(")" + code.substr(i + 2, code.find('(', i) - i - 2) + "\"");
        else if (code[i] == '"' || (code[i] == '\'' && !std::isalnum(code[i - 1]))) {      // not that of 1'000
            const char quote = code[i];
            while (++i < code.size() && code[i] != quote) i += code[i] == '\\';
        } else left += code[i];
    }
    return left;
}

/// The types that the rest of the program can see, with their namespaces. Templates are left out.
static std::vector<std::string> visibleTypes(const std::string& code) {
    std::vector<std::string> types, open;                  // the namespaces around, and "{" for every other brace
    std::string head;                                      // what stands before the brace
    for (const char c : code) {
        if (c == '{') {
            std::istringstream words(head);
            std::string word, kind, name;
            while (words >> word && word != "template") {
                if (word == "namespace" || word == "struct" || word == "class" || word == "enum") kind = word, name = "";
                else if (!kind.empty() && name.empty() && word[0] != '[') name = word;
            }
            if (name.ends_with(':')) name.pop_back();
            const bool call = head.find('(') != std::string::npos || head.find('=') != std::string::npos;
            std::string path;
            bool visible = !kind.empty() && kind != "namespace" && !name.empty() && !call && word != "template";
            for (const std::string& around : open) visible &= around != "{" && !around.empty(), path += around + "::";
            if (visible) types.push_back(path + name);
            open.push_back(kind == "namespace" ? name : "{");
        } else if (c == '}' && !open.empty()) open.pop_back();
        if (c == '{' || c == '}' || c == ';') head.clear();
        else head += c;
    }
    return types;
}

TEST(Names, NoTwoTypesShareOne) {
    std::map<std::string, std::string> places;
    for (const auto& entry : fs::recursive_directory_iterator("src")) {
        if (entry.path().extension() != ".h" && entry.path().extension() != ".cpp") continue;
        std::stringstream text;
        text << std::ifstream(entry.path()).rdbuf();
        const std::string file = entry.path().string();
        for (const std::string& type : visibleTypes(bare(text.str()))) {
            const std::string& first = places.emplace(type, file).first->second;
            EXPECT_EQ(first, file) << "both define " << type;
        }
    }
    EXPECT_TRUE(places.count("XNumber"));
}
