#include "Tolve/extras/TolveFile.h"
#include "Tests/OneAnswer.h"
#include "Tests/StoreDouble.h"
#include "Tolve/objects/ObjectServices.h"

TEST(TolveFile, IsUploadedOnce) {
    const auto store = New<StoreDouble>();
    const auto client = store->Client();
    const auto file = New<TolveFile>("my/../photo (1).png", New<TolveBytes>(string("\0\xFF\"", 3)), "image/png");
    EXPECT_THROW(file->Url(), Error);
    EXPECT_THROW(file->ConvertToJSON(client), Error);
    for (auto* reply : {R"({"code":122,"error":"no"})", R"({"name":"x"})", R"({"name":"x","url":"nowhere"})", ""}) {
        store->Say(200, reply);
        EXPECT_THROW(FileServiceExtensions::SaveFileAsync(client, file).Result(), Error) << reply;
        EXPECT_TRUE(file->IsDirty());
    }
    store->Say(201, R"({"name":"a1-photo.png","url":"http://u@Files.Store.example:80/a1?b"})");
    FileServiceExtensions::SaveFileAsync(client, file).Result();
    EXPECT_EQ(store->heard.Last(), string("POST files/my%2F..%2Fphoto%20(1).png \0\xFF\"", 40));
    EXPECT_EQ(store->headers["Content-Type"], "image/png");
    EXPECT_EQ(file->Name() + " " + file->Url(), "a1-photo.png http://u@Files.Store.example:80/a1?b");
    FileState::HostedFileSuffix() = "store.EXAMPLE";
    EXPECT_EQ(file->Url(), "https://u@Files.Store.example/a1?b");

    const int count = store->heard.Count();
    FileServiceExtensions::SaveFileAsync(client, file).Result();
    EXPECT_EQ(store->heard.Count(), count);
    const auto album = New<TolveObject>("Album", client);
    album->Item("cover", file);
    store->Say(201, R"({"objectId":"a"})");
    album->SaveAsync().Result();
    EXPECT_EQ(store->heard.Last(),
        R"(POST classes/Album {"cover":{"__type":"File","name":"a1-photo.png","url":"https://u@Files.Store.example/a1?b"}})");
}

TEST(TolveFile, TravelsAsItIs) {
    const string reply = R"({"name":"a","url":"https://files.example/a"})", content("\0\xFF\r\n\r\n\"", 7);
    OneAnswer store(Format("HTTP/1.1 201 Created\r\nContent-Length: {0}\r\n\r\n{1}", reply.size(), reply));
    const auto client = New<TolveClient>("app", store.url, "key");
    const auto file = New<TolveFile>("../潮 1.png", New<TolveBytes>(content), "image/png");
    const string heard = store.HeardFrom(FileServiceExtensions::SaveFileAsync(client, file));
    EXPECT_TRUE(heard.starts_with("POST /files/..%2F%E6%BD%AE%201.png HTTP/1.1\r\n")) << heard;
    for (auto* part : {"\r\nContent-Type: image/png\r\n", "\r\nContent-Length: 7\r\n", "\r\nApp-Id: app\r\n", "\r\nSign: "})
        EXPECT_TRUE(Contains(heard, part)) << part << heard;
    EXPECT_TRUE(heard.ends_with("\r\n\r\n" + content));
    EXPECT_EQ(file->Url(), "https://files.example/a");
}
