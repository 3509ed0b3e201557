/*
 * Judges reachability by the machine's own interfaces, without sending anything: one must be
 * running, not be loopback, and have an address of a family other than AF_PACKET, which Linux
 * lists even for interfaces without an IP address.
 */
#include "engine/platform/Network.h"

#include <ifaddrs.h>
#include <net/if.h>
#include <sys/socket.h>

Reachability Network::GetReachability()
{
    if (assumed)
        return *assumed;
    ifaddrs* all = nullptr;
    if (getifaddrs(&all) != 0)
        return Reachability::None;
    bool isConnected = false;
    // An entry may have no address at all, so the pointer is tested before its family is read.
    for (const ifaddrs* way = all; way; way = way->ifa_next)
        isConnected |= way->ifa_addr && way->ifa_addr->sa_family != AF_PACKET &&
                       (way->ifa_flags & IFF_RUNNING) && !(way->ifa_flags & IFF_LOOPBACK);
    freeifaddrs(all);
    return isConnected ? Reachability::Local : Reachability::None;
}
