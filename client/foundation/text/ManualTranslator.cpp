/*
 * Holds the title screen's messages in the code itself, so that they can be shown without a
 * downloaded catalogue. Each method owns a constant table of locale and text pairs and hands it to
 * one shared lookup, which compares the locales with LocalizeSystem::Locale and falls back to the
 * last entry. The language is therefore read anew at every call, and a text fetched before the
 * language was chosen has to be fetched again to follow it. The message for banned players is the
 * exception in form: it is joined from two tables and a support site that is loaded on first need
 * and then kept.
 */
#include "text/ManualTranslator.h"

#include <span>

#include "engine/assets/Assets.h"
#include "engine/text/Concat.h"
#include "text/LocalizeSystem.h"

namespace L10N {

// Filled by Banned() when it is still empty. A value set from outside beforehand is used as it is,
// and the asset is then not read.
std::string ManualTranslator::SupportSite;

namespace {
// One row of a message table. Both members are views of string literals here, so the texts that
// Pick returns stay good for the whole run, even after the language changes.
struct Translation {
    std::string_view Locale, Text;
};

// The last entry is for every other language.
std::string_view Pick(std::span<const Translation> translations) {
    // Locales are compared whole: "de_DE" matches only "de_DE", and another German locale would
    // get the fallback rather than the German text. The first match wins, so a second row for the
    // same locale would never be seen.
    for (const Translation& translation : translations)
        if (translation.Locale == LocalizeSystem::Locale)
            return translation.Text;
    // Reached when no row matches, for example for "en_US", which has no row of its own in these
    // tables. This is why the English row has to stay last when languages are added, and why a
    // table must not be empty: back() needs at least one entry.
    return translations.back().Text;
}
}

std::string_view ManualTranslator::LoadingUserInfo() {
    // A new language is added as a row anywhere above the last one. The tables are independent of
    // each other, so a language has to be added to each of them, or its players will see English
    // in between.
    static constexpr Translation texts[] = {
        {"ko_KR", "사용자 정보를 가져오는 중입니다."},
        {"ru_RU", "Загрузка информации об игроке."},
        {"es_MX", "Cargando información del jugador."},
        {"th_TH", "กำลังโหลดข้อมูลผู้เล่น"},
        {"ja_JP", "プレイヤー情報を読み込んでいます。"},
        {"de_DE", "Spielerdaten werden geladen."},
        {"fr_FR", "Chargement des informations du joueur."},
        {"zh_TW", "使用者資訊載入中。"},
        {"pt_BR", "Carregando informações do jogador."},
        {"zh_CN", "正在获取用户信息。"},
        {"id_ID", "Memuat informasi pemain."},
        {"", "Loading player information."},
    };
    return Pick(texts);
}

// Says that the data is being checked, not downloaded; a failure to get it has its own message in
// DataLoadError().
std::string_view ManualTranslator::CheckingGameData() {
    static constexpr Translation texts[] = {
        {"ko_KR", "게임 데이터를 확인 중입니다."},
        {"ru_RU", "Проверка данных игры."},
        {"es_MX", "Comprobando datos del juego."},
        {"th_TH", "กำลังตรวจสอบข้อมูลเกม"},
        {"ja_JP", "ゲームデータを確認しています。"},
        {"de_DE", "Spieldaten werden überprüft."},
        {"fr_FR", "Vérification des données de jeu."},
        {"zh_TW", "遊戲資料確認中。"},
        {"pt_BR", "Verificando dados do jogo."},
        {"zh_CN", "正在确认游戏数据。"},
        {"id_ID", "Memeriksa data game."},
        {"", "Checking game data."},
    };
    return Pick(texts);
}

// A short label rather than a sentence, which is why its texts carry no full stop.
std::string_view ManualTranslator::NoCharacter() {
    static constexpr Translation texts[] = {
        {"ko_KR", "캐릭터 없음"},        {"ru_RU", "Нет персонажа"},    {"es_MX", "No hay personaje"},
        {"th_TH", "ไม่มีตัวละคร"},          {"ja_JP", "キャラクターなし"}, {"de_DE", "Kein Charakter"},
        {"fr_FR", "Aucun personnage"},   {"zh_TW", "無角色"},           {"pt_BR", "Não há personagem"},
        {"id_ID", "Tidak Ada Karakter"}, {"", "No Character"},
    };
    return Pick(texts);
}

// Despite the name, the texts say "Checking..." and not "Loading...", so this does not suit a
// place that has to speak of loading.
std::string_view ManualTranslator::Loading() {
    static constexpr Translation texts[] = {
        {"ko_KR", "확인 중"},         {"ru_RU", "Проверка..."}, {"es_MX", "Revisando..."},
        {"th_TH", "กำลังตรวจสอบ..."},  {"ja_JP", "確認中"},      {"de_DE", "Wird geprüft …"},
        {"fr_FR", "Vérification..."}, {"zh_TW", "確認中"},      {"pt_BR", "Verificando..."},
        {"id_ID", "Memeriksa..."},    {"", "Checking..."},
    };
    return Pick(texts);
}

// The second line promises that a tap closes the game. The method only supplies the words, so the
// screen that shows them has to act on the tap. The line break belongs to the text in every
// language, and the label needs room for two lines.
std::string_view ManualTranslator::MaintainanceAndQuit() {
    static constexpr Translation texts[] = {
        {"ko_KR", "점검 중입니다.\n화면을 터치하면 게임이 종료됩니다."},
        {"ru_RU", "Ведутся технические работы.\nКоснитесь экрана, чтобы закрыть игру."},
        {"es_MX", "Actualmente bajo mantenimiento.\nToca la pantalla para cerrar el juego."},
        {"th_TH", "กำลังบำรุงรักษา\nโปรดแตะหน้าจอเพื่อปิดเกม"},
        {"ja_JP", "メンテナンス中です。\n画面をタップすると、ゲームが終了します。"},
        {"de_DE", "Laufende Wartungsarbeiten.\nZum Schließen des Spiels auf den Bildschirm tippen."},
        {"fr_FR", "Le jeu est en cours de maintenance.\nTouchez l'écran pour quitter."},
        {"zh_TW", "維護中。\n點擊畫面就會結束遊戲。"},
        {"pt_BR", "Manutenção em andamento.\nToque a tela para fechar o jogo."},
        {"zh_CN", "正在进行停服维护。\n点击画面即可退出游戏。"},
        {"id_ID", "Sedang dalam perbaikan.\nKetuk layar untuk menutup game."},
        {"", "Currently under maintenance.\nTap the screen to close the game."},
    };
    return Pick(texts);
}

// As with the maintenance message, a tap is said to close the game; there is no offer to try
// again.
std::string_view ManualTranslator::PermissionDenied() {
    static constexpr Translation texts[] = {
        {"ko_KR", "권한이 거부되었습니다.\n화면을 터치하면 게임이 종료됩니다."},
        {"ru_RU", "Доступ запрещён.\nКоснитесь экрана, чтобы закрыть игру."},
        {"es_MX", "Acceso denegado.\nToca la pantalla para cerrar el juego."},
        {"th_TH", "การเข้าถึงถูกปฏิเสธ\nโปรดแตะหน้าจอเพื่อปิดเกม"},
        {"ja_JP", "アクセスが拒否されました。\n画面をタップすると、ゲームが終了します。"},
        {"de_DE", "Zugriff verweigert.\nZum Schließen des Spiels auf den Bildschirm tippen."},
        {"fr_FR", "Accès refusé.\nTouchez l'écran pour quitter."},
        {"zh_TW", "權限存取被拒。\n點擊畫面就會結束遊戲。"},
        {"pt_BR", "Acesso negado.\nToque a tela para fechar o jogo."},
        {"zh_CN", "权限请求被拒绝。\n点击画面即可退出游戏。"},
        {"id_ID", "Akses ditolak.\nKetuk layar untuk menutup game."},
        {"", "Access denied.\nTap the screen to close the game."},
    };
    return Pick(texts);
}

// Unlike the two messages above, this one invites another attempt, so a tap must lead back to the
// login and not out of the game.
std::string_view ManualTranslator::ZimFailed() {
    static constexpr Translation texts[] = {
        {"ko_KR", "로그인에 실패했습니다.\n화면을 터치 후 다시 시도해 주세요."},
        {"ru_RU", "Не удалось войти.\nКоснитесь экрана, чтобы попробовать снова."},
        {"es_MX", "Falla al iniciar sesión.\nToca la pantalla para intentarlo de nuevo."},
        {"th_TH", "การล็อกอินล้มเหลว\nโปรดแตะหน้าจอเพื่อลองใหม่อีกครั้ง"},
        {"ja_JP", "ログインに失敗しました。\n画面をタップしてからもう一度お試しください。"},
        {"de_DE", "Login fehlgeschlagen.\nAuf den Bildschirm tippen, um es erneut zu versuchen."},
        {"fr_FR", "Échec de la connexion.\nTouchez l'écran pour réessayer."},
        {"zh_TW", "登入失敗。\n請點擊畫面重試。"},
        {"pt_BR", "Falha no login.\nToque a tela para tentar novamente."},
        {"zh_CN", "登录失败。\n请点击画面重试。"},
        {"id_ID", "Login gagal.\nKetuk layar untuk mengulang."},
        {"", "Login failed.\nTap the screen to retry."},
    };
    return Pick(texts);
}

// Also promises a retry on tap, here of the loading of data.
std::string_view ManualTranslator::DataLoadError() {
    static constexpr Translation texts[] = {
        {"ko_KR", "데이터를 불러오는 데 실패하였습니다.\n화면을 터치하여 다시 시도해 주세요."},
        {"ru_RU", "Не удалось загрузить данные.\nКоснитесь экрана, чтобы попробовать снова."},
        {"es_MX", "Falla al recuperar datos.\nToca la pantalla para intentarlo de nuevo."},
        {"th_TH", "การเรียกข้อมูลล้มเหลว\nโปรดแตะหน้าจอเพื่อลองใหม่อีกครั้ง"},
        {"ja_JP", "データの読み込みに失敗しました。\n画面をタップしてもう一度お試しください。"},
        {"de_DE", "Daten konnten nicht abgerufen werden.\nAuf den Bildschirm tippen, um es erneut zu versuchen."},
        {"fr_FR", "Récupération des données impossible.\nTouchez l'écran pour réessayer."},
        {"zh_TW", "資料載入失敗。\n請點擊畫面重試。"},
        {"pt_BR", "Falha ao recuperar dados.\nToque a tela para tentar novamente."},
        {"zh_CN", "获取数据失败。\n请点击画面重试。"},
        {"id_ID", "Gagal memanggil data.\nKetuk layar untuk mengulang."},
        {"", "Failed to retrieve data.\nTap the screen to retry."},
    };
    return Pick(texts);
}

// Names no consequence of the tap, so it fits where the game simply goes on.
std::string_view ManualTranslator::TouchTheScreen() {
    static constexpr Translation texts[] = {
        {"ko_KR", "화면을 터치해 주세요."},
        {"ru_RU", "Коснитесь экрана."},
        {"es_MX", "Toca la pantalla."},
        {"th_TH", "แตะหน้าจอ"},
        {"ja_JP", "画面をタップしてください。"},
        {"de_DE", "Tippe auf den Bildschirm."},
        {"fr_FR", "Touchez l'écran."},
        {"zh_TW", "請點擊畫面。"},
        {"pt_BR", "Toque na tela."},
        {"zh_CN", "请点击画面。"},
        {"id_ID", "Ketuk layar."},
        {"", "Tap the screen."},
    };
    return Pick(texts);
}

// Serves as a heading or a button label; the lengths differ widely between languages, from four
// characters in Chinese to a full sentence in French.
std::string_view ManualTranslator::ServerSelection() {
    static constexpr Translation texts[] = {
        {"ko_KR", "서버 선택"},
        {"ru_RU", "Выбрать сервер"},
        {"es_MX", "Seleccionar servidor"},
        {"th_TH", "เลือกเซิร์ฟเวอร์"},
        {"ja_JP", "サーバー選択"},
        {"de_DE", "Server auswählen"},
        {"fr_FR", "Sélectionnez le serveur."},
        {"zh_TW", "選擇伺服器"},
        {"pt_BR", "Selecionar Servidor"},
        {"zh_CN", "选择服务器"},
        {"id_ID", "Pilih Server"},
        {"", "Select Server"},
    };
    return Pick(texts);
}

// Very short in all languages, as a button needs it, and often the same "OK"; the rows are still
// listed one by one because a missing row would also read "OK" only by way of the fallback.
std::string_view ManualTranslator::Confirm() {
    static constexpr Translation texts[] = {
        {"ko_KR", "확인"}, {"ru_RU", "OK"},   {"es_MX", "Aceptar"}, {"th_TH", "ตกลง"},
        {"ja_JP", "OK"},   {"de_DE", "OK"},   {"fr_FR", "OK"},      {"zh_TW", "確定"},
        {"pt_BR", "OK"},   {"zh_CN", "确定"}, {"id_ID", "OKE"},     {"", "OK"},
    };
    return Pick(texts);
}

// What stands before and after the support site.
std::string ManualTranslator::Banned() {
    // The texts end where the site is to follow, and their closing space is part of the sentence:
    // without it the site would stick to the last word.
    static constexpr Translation before[] = {
        {"ko_KR", "운영 정책을 위반하여 게임 이용 제한중입니다.\n관련 문의는 "},
        {"ru_RU", "Доступ к вашему аккаунту ограничен за нарушение правил игры.\nПо всем вопросам обращайтесь на "},
        {"es_MX",
         "Tu cuenta fue restringida por infringir nuestras políticas de operación.\nSi tienes preguntas, visita "},
        {"th_TH", "บัญชีของคุณถูกจำกัดการใช้งานเนื่องจากละเมิดนโยบายการให้บริการ\nหากมีคำถาม โปรดไปที่ "},
        {"ja_JP", "運営ポリシーに違反したため、アカウントの利用が制限されています。\nお問い合わせは "},
        {"de_DE",
         "Dein Konto wurde wegen eines Verstoßes gegen unsere Richtlinien eingeschränkt.\nBei Fragen wende dich an "},
        {"fr_FR",
         "Votre compte a été restreint en raison d'une violation de nos règles.\nPour toute question, rendez-vous "
         "sur "},
        {"zh_TW", "由於違反營運政策，您的帳號已被限制使用。\n如有疑問，請前往 "},
        {"pt_BR", "Sua conta foi restringida por violar nossas políticas de operação.\nEm caso de dúvidas, acesse "},
        {"id_ID", "Akunmu dibatasi karena melanggar kebijakan operasional kami.\nJika ada pertanyaan, kunjungi "},
        {"",
         "Your account has been restricted due to a violation of our operating policies.\nIf you have any questions, "
         "please go to "},
    };
    // Goes on directly after the site with the path to follow there, so each text brings its own
    // separator, ">" or " » ". Both tables must list the same locales; a row in only one of them
    // would give a sentence that starts in one language and ends in another.
    static constexpr Translation after[] = {
        {"ko_KR", ">고객센터>할로펜: 셀보라 1:1 문의를 이용해주세요."},
        {"ru_RU", " » Справка и поддержка » Selvora: Hollow Fen."},
        {"es_MX", " » Ayuda y soporte » Soporte 1:1 de Selvora: Hollow Fen."},
        {"th_TH", " » ความช่วยเหลือและการสนับสนุน » Selvora: Hollow Fen 1:1"},
        {"ja_JP", " » ヘルプとサポート » Selvora: Hollow Fen 1:1お問い合わせをご利用ください。"},
        {"de_DE", " » Hilfe und Support » Selvora: Hollow Fen 1:1-Support."},
        {"fr_FR", " » Aide et assistance » Assistance 1:1 Selvora: Hollow Fen."},
        {"zh_TW", " » 說明與支援 » Selvora: Hollow Fen 1:1 客服。"},
        {"pt_BR", " » Ajuda e suporte » Suporte 1:1 de Selvora: Hollow Fen."},
        {"id_ID", " » Bantuan dan Dukungan » Dukungan 1:1 Selvora: Hollow Fen."},
        {"", " » Help and Support » Selvora: Hollow Fen 1:1 support."},
    };
    // Only the first line of the asset counts: "a\nb" gives "a", and without a line break the
    // whole text is taken. If the asset cannot be loaded, the site stays empty, the message is
    // built without it, and the next call tries again.
    if (SupportSite.empty())
        if (const auto site = engine::Assets::Load<std::string>("support_site"))
            SupportSite = site->substr(0, site->find('\n'));
    // Joined anew at each call, hence a string of its own where the other methods return views.
    return engine::Concat(Pick(before), SupportSite, Pick(after));
}
}
