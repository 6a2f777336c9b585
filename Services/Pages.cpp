/*
 * Answers a path with one of a handful of fixed HTML pages, or with none. Page puts each title and
 * text into one shared layout, and Find looks the path up among the finished pages.
 */
#include "Pages.h"
#include "Rules.h"

// Title and text go in as HTML, not escaped, which lets the service page carry headings of its
// own. The style's pre-line turns each \n of a text into a visible line break.
static string Page(const string& title, const string& text) {
    return "<!doctype html><html><head><meta charset=\"utf-8\"><meta name=\"viewport\" content=\"width=device-width\"><title>" +
           title +
           "</title><style>body{max-width:40em;margin:3em auto;padding:0 1em;font:18px/1.7 "
           "sans-serif;color:#4a4038;background:#fbf6ec;"
           "white-space:pre-line}</style></head><body><h1>" +
           title + "</h1>" + text + "</body></html>";
}

optional<string> Pages::Find(const string& path) {
    // Made once, at the first call, and then kept. A path must match a key wholly: "/home/" is
    // found, "/home" is not.
    static const map<string, string> pages{{"/Privacy/Web/privacy_cn.htm", Page("隐私政策", Rules::Privacy())},
        {"/serverstore/service/",
            Page("服务条款", "请友善对待每一位岛民。\n不要冒充他人，不要使用外挂，不要发送让别人难过的内容"
                             "。\n我们可能会封禁破坏大家心情的账号。"
                             "<h2 id=\"/retrieve\">忘了密码？</h2>绑定过手机：登录时点“手机登录”，用验证码就能进来。\n"
                             "没有绑定手机：只有密码能打开账号，请好好记着。"
                             "<h2>Forgot your password?</h2>With a linked phone: tap By phone when you sign in, and use a code.\n"
                             "Without one, only the password opens the account, so keep it well.")},
        {"/home/", Page("潮栖岛", "岛上的面包刚出炉，伙伴们都在。\n打开游戏，点“开始游戏”，就到家了。")},
        {"/en/home/",
            Page("Tidenest", "The bread is fresh, and your friends are about.\nOpen the game and press Start: you are home.")},
        {"/download/", Page("下载游戏", "你的小岛需要新版本的游戏。\n请在安装游戏的地方更新，然后重新启动。进度都已保存好了。")},
        {"/en/download/", Page("Download", "Your island needs a newer version of the game.\nPlease update it where you installed "
                                           "it, then start it again. Your progress is safe.")}};
    auto found = pages.find(path);
    return found == pages.end() ? std::nullopt : optional(found->second);
}
