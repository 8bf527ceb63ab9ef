#include "net/transport/digests.h"

static std::vector<uint8_t> bytesOf(std::string_view text) { return {text.begin(), text.end()}; }

TEST(Digests, AndCiphersHaveKnownAnswers) {
    EXPECT_EQ(getMd5({}), "D41D8CD98F00B204E9800998ECF8427E");
    EXPECT_EQ(getMd5(bytesOf("xabcx"), 1, 3), "900150983CD24FB0D6963F7D28E17F72");
    EXPECT_THROW(getMd5(bytesOf("abc"), 1, 3), std::out_of_range);
    EXPECT_EQ(toString(std::vector<uint8_t>{1, 2, 255}), "[1,2,255]");
    EXPECT_EQ(toString(std::vector<int>{-1}) + toString(std::vector<int>{}), "[-1]");

    EXPECT_THROW(AesHelper::encrypt(bytesOf("x")), std::runtime_error);        // no key
    AesHelper::password = "0123456789abcdef";
    const std::vector<uint8_t> secret = AesHelper::encrypt(bytesOf("sixteen letters!"));
    EXPECT_EQ(secret.size(), 32u);
    EXPECT_EQ(AesHelper::decrypt(secret), bytesOf("sixteen letters!"));
    EXPECT_EQ(AesHelper::decrypt(AesHelper::encrypt({})), bytesOf(""));
    EXPECT_THROW(AesHelper::decrypt(bytesOf("abc")), std::runtime_error);
    AesHelper::password.clear();
}
