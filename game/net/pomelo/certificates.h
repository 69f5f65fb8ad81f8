#pragma once

#include "game/net/pomelo/transporter.h"

#include <asio/ssl/context.hpp>  // after the standard headers: it adapts to what they define

namespace pomelo {

// Makes the context accept a server that either passes the standard validation, or whose chain of
// certificates ends in the pinned root. `options` must outlive the context.
void ValidateServerCertificate(asio::ssl::context& context, const ConnectionOptions& options);

}  // namespace pomelo
