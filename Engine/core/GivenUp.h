#pragma once

/// Thrown into work that nobody wants any more: it ends, and so does all that waits for it. Nobody logs that.
/// It is no std::exception: who catches errors to go on in spite of them would go on now, too.
struct GivenUp {};
