#include "Tolve/wire/UniversalWebClient.h"

/// As HTTP writes it: Fri, 01 May 2026 10:00:00 GMT
static string HttpDate(const DateTime& date) {
    static constexpr const char* months[] = {"Jan", "Feb", "Mar", "Apr", "May", "Jun", "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
    return date.ToText("ddd, dd ") + months[date.Month() - 1] + date.ToText(" yyyy HH:mm:ss") + " GMT";
}

Task<WebReply> UniversalWebClient::ExecuteAsync(
    Ref<TolveCommand> command, Action<DataTransferLevel> uploaded, Action<DataTransferLevel> downloaded) {
    auto request = New<WebRequest>(command->Method, command->Target(), command->Data().value_or(""));
    request->headers["Content-Type"] = "";    // what is sent has a type only if the command says so
    for (auto& [name, value] : command->Headers) request->headers[name] = value;
    request->headers["Cache-Control"] = "no-cache";
    request->headers["If-Modified-Since"] = HttpDate(DateTime::UtcNow());
    uploaded(0);
    const auto sending = request->Send();
    float told = 0;
    auto tell = [&](float level) {
        if (level <= told) return;
        if (told == 0) uploaded(1);    // an answer begins when all is there
        downloaded(told = level);
    };
    if (uploaded || downloaded)
        for (; !sending.IsDone(); co_await NextFrame()) tell(request->Progress());
    const auto reply = co_await sending;
    if (reply.status) reply.body.empty() ? uploaded(1) : tell(1);
    co_return reply;
}
