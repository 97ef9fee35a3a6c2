/*
 * Starts and stops the network through NetworkManager and shows the outcome in a status label and
 * a splash screen. ChangeTransport only writes the address and port into the transport's settings,
 * so it has to come before StartServer, which copies the port from there. The two mode setters
 * change nothing but the label.
 */
#include "game/testing/tools/TempQuorvaneStart.h"

#include "engine/frame/FrameLoop.h"
#include "engine/json/Json.h"
#include "engine/net/NetworkManager.h"
#include "engine/net/transport/SocketTransport.h"
#include "engine/storage/Files.h"
#include "engine/ui/Label.h"

using namespace engine;

void TempQuorvaneStart::ChangeTransport() {
    // Normalising removes the "..", so a data folder of /app/Data gives
    // /app/QuorvaneFiles/settings.json, and the error below shows that plain path.
    const auto path = std::filesystem::absolute(DataFolder() / ".." / "QuorvaneFiles/settings.json").lexically_normal();
    try {
        const auto text = ReadFile(path);
        // Thrown so that an unreadable file ends in the same log message as a malformed one.
        if (!text) throw std::runtime_error("The file cannot be read");
        const Json file = ParseJson(*text);
        const Json& port = file.at("PORT");
        // The range is checked before narrowing, since 70000 cut to 16 bits would become 4464. It
        // also precedes both assignments, and a bad ADDRESS throws before its own, so a faulty
        // file leaves the address and the port as they were.
        if (!port.is_number_integer() || port < 0 || port > UINT16_MAX) throw JsonValueError("PORT is not a port");
        SocketSettings& settings = _transport->settings;
        settings.address = file.at("ADDRESS").get<std::string>();
        settings.port = port.get<uint16_t>();
        Log::Info("Транспорт изменен на \"{}:{}\" (*для сервера важен только порт, адрес всегда локальный)",
                  settings.address, settings.port);
    } catch (const std::exception& error) {
        Log::Error("не удалось прочитать файл настроек. (<color=green>{}</color>) <color=red>Ошибка:</color>\n{}",
                   path.string(), error.what());
    }
}

void TempQuorvaneStart::StartServer() {
    FrameLoop::SetTargetFrameRate(_targetFrameRate);
    SocketSettings& settings = _transport->settings;
    // One configured number serves as both ports.
    settings.udpPort = settings.port;
    const char* status = NetworkManager::Instance()->StartServer() ? "<color=green>SERVER_START</color>"
                                                                   : "<color=red><b>SERVER_ERROR</b></color>";
    Log::Info("{} - {}:{}", status, settings.address, settings.port);
    Show(true, status);
}

void TempQuorvaneStart::StartClient() {
    NetworkManager::Instance()->StartClient();
    Show(true, "CLIENT_NoMode");
}

void TempQuorvaneStart::StopClientFromServer(uint64_t playerID) {
    const auto network = NetworkManager::Instance();
    // Returns before Show, so a refused request leaves the label and the splash screen alone.
    if (network->IsClient()) return Log::Info("Отключить конкретного клиента можно только с сервера");
    network->DisconnectClient(playerID);
    Show(false, fmt::format("StopCLIENT_{}", playerID));
}

void TempQuorvaneStart::StopClient() {
    const auto network = NetworkManager::Instance();
    // The reverse of the check above: here only a client may go on.
    if (!network->IsClient()) return Log::Info("Отключиться можно только если это клиент, а это не клиент");
    network->Shutdown(true);
    Show(false, "StopCLIENT");
}

void TempQuorvaneStart::SetShooterMode() { _statusText->SetText("CLIENT_ShooterMode"); }
void TempQuorvaneStart::SetLobbyMode() { _statusText->SetText("CLIENT_LobbyMode"); }

void TempQuorvaneStart::Show(bool isRunning, const std::string& status) {
    _splashscreen->SetActive(!isRunning);
    _statusText->SetText(status);
}
