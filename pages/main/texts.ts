/**
 * Holds the wording for signing in and out, for working without an account and for the news entry,
 * in each language of the interface. The interface fixes the keys, so a table that lacks one
 * doesn't compile. `textsIn` picks a whole table by the locale's name and falls back to English.
 * The strings come back as written, with `{s}` still in `signedIn`, so whoever shows that text has
 * to fill it in.
 */
interface Texts {
  /**
   * `{s}` stands where the account's name goes. It comes last in English but first in Japanese, so
   * a translation may move the marker but must keep it.
   */
  signedIn: string;
  local: string;
  signIn: string;
  signOut: string;
  news: string;
}

/**
 * Kept outside the map because it serves twice: as the table for `en_US` and as the fallback.
 */
const en: Texts = {
  signedIn: 'Signed in as {s}',
  local: 'Without an account: everything stays on this computer',
  signIn: 'Sign in',
  signOut: 'Sign out',
  news: 'What’s new',
};

/** By the interface's own names for languages. */
const tables = new Map<string, Texts>([
  ['en_US', en],
  [
    'zh_CN',
    {
      signedIn: '已登录：{s}',
      local: '未登录：所有内容都只保存在这台电脑上',
      signIn: '登录',
      signOut: '退出登录',
      news: '更新日志',
    },
  ],
  [
    'tw',
    {
      signedIn: '已登入：{s}',
      local: '未登入：所有內容都只會儲存在這台電腦上',
      signIn: '登入',
      signOut: '登出',
      news: '更新日誌',
    },
  ],
  [
    'fr',
    {
      signedIn: 'Connecté en tant que {s}',
      local: 'Sans compte : tout reste sur cet ordinateur',
      signIn: 'Se connecter',
      signOut: 'Se déconnecter',
      news: 'Nouveautés',
    },
  ],
  [
    'it',
    {
      signedIn: 'Accesso effettuato come {s}',
      local: 'Senza account: tutto resta su questo computer',
      signIn: 'Accedi',
      signOut: 'Esci',
      news: 'Novità',
    },
  ],
  [
    'ja',
    {
      signedIn: '{s} としてログイン中',
      local: 'アカウントなしで使用中：データはすべてこのパソコンに保存されます',
      signIn: 'ログイン',
      signOut: 'ログアウト',
      news: '更新情報',
    },
  ],
  [
    'ko',
    {
      signedIn: '{s}(으)로 로그인됨',
      local: '계정 없이 사용 중: 모든 내용은 이 컴퓨터에만 저장됩니다',
      signIn: '로그인',
      signOut: '로그아웃',
      news: '새로운 기능',
    },
  ],
  [
    'lt',
    {
      signedIn: 'Prisijungta kaip {s}',
      local: 'Be paskyros: viskas lieka šiame kompiuteryje',
      signIn: 'Prisijungti',
      signOut: 'Atsijungti',
      news: 'Kas naujo',
    },
  ],
  [
    'lv',
    {
      signedIn: 'Pierakstījies kā {s}',
      local: 'Bez konta: viss paliek šajā datorā',
      signIn: 'Pierakstīties',
      signOut: 'Izrakstīties',
      news: 'Jaunumi',
    },
  ],
  [
    'pl',
    {
      signedIn: 'Zalogowano jako {s}',
      local: 'Bez konta: wszystko zostaje na tym komputerze',
      signIn: 'Zaloguj się',
      signOut: 'Wyloguj się',
      news: 'Co nowego',
    },
  ],
  [
    'pt',
    {
      signedIn: 'Você entrou como {s}',
      local: 'Sem uma conta: tudo fica neste computador',
      signIn: 'Entrar',
      signOut: 'Sair',
      news: 'Novidades',
    },
  ],
  [
    'ru',
    {
      signedIn: 'Вы вошли как {s}',
      local: 'Без аккаунта: все данные остаются на этом компьютере',
      signIn: 'Войти',
      signOut: 'Выйти',
      news: 'Что нового',
    },
  ],
  [
    'uk',
    {
      signedIn: 'Ви ввійшли як {s}',
      local: 'Без облікового запису: усі дані залишаються на цьому комп’ютері',
      signIn: 'Увійти',
      signOut: 'Вийти',
      news: 'Що нового',
    },
  ],
]);

/**
 * The name must match a key exactly. `fr` gives French, but `fr_FR` and `zh_TW` give English,
 * since the keys are `fr` and `tw`.
 */
export const textsIn = (locale: string): Texts => tables.get(locale) ?? en;
