#pragma once
#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

/// Lets a test's server listen on this machine, at a port that is free. Gives its number.
inline int listenHere(int socket) {
    sockaddr_in here{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t length = sizeof here;
    bind(socket, reinterpret_cast<sockaddr*>(&here), length);
    listen(socket, 8);
    getsockname(socket, reinterpret_cast<sockaddr*>(&here), &length);
    return ntohs(here.sin_port);
}
