// follow-us: the makers' page on the social network, in the languages of the game.
#include "engine/base/Text.h"
#include "tools/devserver/news/News.h"

namespace {

// Each entry is a whole paragraph, ready for the page. The Arabic one carries its own direction,
// so that the others still run from left to right.
constexpr std::string_view greetings[] = {
    "<p dir=\"rtl\">أهلًا بك في جزر الحروف! هنا تصلك أخبار الجزر أوّلًا بأوّل.</p>",
    "<p>Welcome to the Isles of Letters! News from the islands arrives here first.</p>",
    "<p>Bienvenue aux îles des lettres ! Les nouvelles de l’archipel arrivent d’abord ici.</p>",
    "<p>Benvenuti alle isole delle lettere! Le notizie dalle isole arrivano prima qui.</p>",
    "<p>Willkommen auf den Buchstabeninseln! Hier liest man Neues zuerst.</p>",
    "<p>¡Te damos la bienvenida a las islas de las letras! Las noticias llegan primero aquí.</p>",
    "<p>Boas-vindas às ilhas das letras! As novidades chegam primeiro aqui.</p>"};

std::string Page() {
    // The style stands in the page itself, so that nothing else has to be loaded for it.
    std::string page =
        "<!doctype html><meta name=viewport content=\"width=device-width\"><style>body{font:20px sans-serif;color:"
        "#3b2458;background:#fffaf0;max-width:32em;margin:3em auto;padding:0 1em;text-align:center}</style>";
    // All languages stand below each other in the order of the list, so the request need not say
    // which one the reader speaks. A further greeting needs only a further entry above.
    for (const std::string_view greeting : greetings) page += greeting;
    return page;
}

}  // namespace

void AddFollowPage(DevServer& server) {
    server.Add("/follow-us", [](const DevRequest&) { return DevReply{.body = Page(), .note = "a new follower"}; });
}
