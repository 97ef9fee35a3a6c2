#include "engine/http/HttpClient.h"

#include "tests/support/Frames.h"

namespace engine {

TEST(HttpClient, ARequestThatCannotBeBuiltIsAResult) {
    for (HttpRequest request : {
             HttpRequest{.url = ""},
             HttpRequest{.url = "/v1/save"},
             HttpRequest{.url = "file:///etc/passwd"},
             HttpRequest{.method = "G ET", .url = "http://127.0.0.1/"},
             HttpRequest{.url = "http://127.0.0.1/", .headers = {{"X-Id", "1\r\nX-Other: 2"}}},
             HttpRequest{.url = "http://127.0.0.1/", .headers = {{"", "1"}}},
         }) {
        auto task = HttpClient::Send(request);
        ASSERT_TRUE(task.IsDone());
        EXPECT_EQ(task.Result().failure, HttpFailure::InvalidRequest);
        EXPECT_NE(task.Result().error, "");
    }
}

}  // namespace engine
