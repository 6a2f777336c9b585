#pragma once
#include "core/Text.h"

namespace WendleGameService {

/// Who asks the services. When the answer comes, somebody else may play: then all that has waited for it ends here.
struct Asker {
    Asker();
    bool IsHere() const;
    void MustBeHere() const;    // throws GivenUp
private:
    string token;    // empty: nobody has signed in
};

}    // namespace WendleGameService
