/*
 * Picks the loading screen's first texts by language from a table built at compile time; the
 * returned reference stays valid for the whole run.
 */
#include "game/app/loading_texts.h"

#include <array>

namespace game
{

const LoadingTexts& LoadingTexts::In(GameLanguage language)
{
    // Each row fills the members in the order of their declaration, since nothing here names them:
    // two swapped strings would still compile and show the wrong text. The third and fourth text
    // must keep $prog, which the loading screen replaces.
    static constexpr std::array<LoadingTexts, 7> texts{{
        {// English
            "Selecting Play Server", "Loading", "Loading Game Definitions $prog", "Verifying Game Definitions $prog",
            "No Gamepad detected. Connect a Gamepad and press Recheck.", "Recheck", "Disable Gamepad"},
        {// German
            "Spielserver wird ausgewählt", "Wird geladen", "Spieldefinitionen werden geladen $prog",
            "Spieldefinitionen werden verifiziert $prog",
            "Kein Gamepad erkannt. Verbinde ein Gamepad und wähle „Erneut prüfen“.", "Erneut prüfen",
            "Gamepad deaktivieren"},
        {// Russian
            "Выбор игрового сервера", "Загрузка", "Загрузка определений игры $prog", "Проверка определений игры $prog",
            "Геймпад не обнаружен. Подключите геймпад и нажмите «Перепроверить»", "Перепроверить", "Отключить геймпад"},
        {// French
            "Sélection d'un serveur de jeu", "Chargement", "Chargement des définitions de jeu $prog",
            "Vérification des définitions de jeu $prog",
            "Aucune manette détectée. Connectez une manette et appuyez sur revérifier", "Revérifier",
            "Désactiver la manette"},
        {// Portuguese
            "Selecionado o servidor de jogo", "Carregando", "Carregando definições do jogo $prog",
            "Verificando definições do jogo $prog",
            "Nenhum controle detectado. Conecte um controle e pressione Verificar novamente.", "Verificar novamente",
            "Desativar controle"},
        {// Spanish
            "Seleccionando el servidor del juego.", "Cargando", "Cargando las definiciones del juego $prog",
            "Verificando las definiciones del juego $prog",
            "No se detectó ningún control. Conecta uno y presiona Volver a verificar.", "Volver a verificar",
            "Desactivar el control"},
        {// Chinese
            "正在选择游戏服务器", "正在加载", "正在加载游戏定义$prog", "正在验证游戏定义$prog",
            "未检测到游戏手柄。请连接游戏手柄，然后按下“重新检测”", "重新检测", "禁用游戏手柄"},
    }};
    // Languages count from 1 and the table from 0: 1 gives texts[0], English, and 7 gives
    // texts[6], Chinese. The rows must therefore stay in the order of the language's values, and a
    // new language needs a row of its own and a larger array.
    return texts[std::size_t(language) - 1];
}

}
