#include "engine/http/Url.h"

#include <gtest/gtest.h>

namespace engine {

TEST(Url, Parts) {
    struct Case {
        const char* text;
        const char* scheme;
        const char* host;
        int port;
        const char* target;
    };
    for (const Case& c : {
             Case{"https://api.example.com/v1/save?schema=4", "https", "api.example.com", 443, "/v1/save?schema=4"},
             Case{"WS://127.0.0.1:8080", "ws", "127.0.0.1", 8080, "/"},
             Case{"wss://node.example.com/link", "wss", "node.example.com", 443, "/link"},
             Case{"http://[::1]:90/?a", "http", "::1", 90, "/?a"},
         }) {
        auto url = Url::Parse(c.text);
        ASSERT_TRUE(url) << c.text;
        EXPECT_EQ(url->scheme, c.scheme);
        EXPECT_EQ(url->host, c.host);
        EXPECT_EQ(url->port, c.port);
        EXPECT_EQ(url->target, c.target);
    }
    for (const char* text : {"", "/v1/save", "api.example.com/v1", "http://", "http://a:port/", "http://a b/"}) {
        EXPECT_FALSE(Url::Parse(text)) << text;
    }
}

TEST(Url, EscapesWhatIsNotPlain) {
    EXPECT_EQ(Url::Escape("Ёж & co-1.2_~"), "%D0%81%D0%B6%20%26%20co-1.2_~");
    EXPECT_EQ(Url::Unescape(Url::Escape("Ёж & co-1.2_~")), "Ёж & co-1.2_~");
    EXPECT_EQ(Url::Unescape("100%, %zz, %4"), "100%, %zz, %4");
}

}  // namespace engine
