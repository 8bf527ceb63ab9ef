#include <iostream>
#include <string_view>

int main(int count, char** arguments) {
    constexpr std::string_view help =
        "football " FOOTBALL_VERSION "\n"
        "usage: football [--mode headless|offscreen|window]\n"
        "  --help  prints this text\n";
    for (int i = 1; i < count; ++i) {
        if (std::string_view(arguments[i]) == "--help") {
            std::cout << help;
            return 0;
        }
    }
    std::cout << help;
}
