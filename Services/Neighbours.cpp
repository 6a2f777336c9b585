/*
 * Looks up the far end of a loopback connection in Linux's table of IPv4 TCP sockets and compares
 * its owner with the user running this process.
 */
#include "Neighbours.h"
#include <arpa/inet.h>
#include <fstream>
#include <sstream>
#include <unistd.h>

bool Neighbours::IsOwn(const string& address, int port) {
    in_addr number;
    if (!address.starts_with("127.") || inet_pton(AF_INET, address.c_str(), &number) != 1) return false;
    char wanted[20];
    snprintf(wanted, sizeof wanted, "%08X:%04X", number.s_addr, unsigned(port));
    std::ifstream connections("/proc/net/tcp");    // each with its owner
    for (string line; std::getline(connections, line);) {
        std::istringstream words(line);
        string place, own, other, skipped;
        unsigned owner = 0;
        words >> place >> own >> other;
        if (own != wanted) continue;
        for (int i = 0; i < 4; ++i) words >> skipped;
        return words >> owner && owner == getuid();
    }
    return false;
}
