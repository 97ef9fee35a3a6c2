#include "engine/net/transport/DatagramBatch.h"

#include <enet/enet.h>
#include <gtest/gtest.h>

using namespace engine;

TEST(DatagramBatch, SendsWhatHasGatheredAtOnce) {
    enet_initialize();
    ENetAddress address{htonl(INADDR_LOOPBACK), 0};
    ENetHost* server = enet_host_create(&address, 100, 1, 0, 0);
    enet_socket_get_address(server->socket, &address);
    address.host = htonl(INADDR_LOOPBACK);
    ENetHost* clients = enet_host_create(nullptr, 100, 1, 0, 0);
    for (int i = 0; i < 100; ++i) enet_host_connect(clients, &address, 1, 0);

    DatagramBatch batch;
    ENetEvent event;
    {
        const DatagramBatch::Use use(batch);
        enet_host_flush(clients);
        enet_host_service(server, &event, 0);
        EXPECT_EQ(server->totalReceivedPackets, 64u);
    }
    enet_host_service(server, &event, 0);
    EXPECT_EQ(server->totalReceivedPackets, 100u);
    enet_host_destroy(clients);
    enet_host_destroy(server);
}
