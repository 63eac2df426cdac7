/*
 * Holds the Japanese texts, which chooseLanguage selects only when the whole locale is "ja".
 */
import type { Texts } from './en.ts';

/**
 * Placeholders may stand wherever the grammar wants them, as they are found by name and not by
 * position: {s} comes before the verb in tray_open, but last in the English text.
 */
export const ja: Texts = {
  key: 'ja',
  complete: 'コンプリート',
  update_title: '新しいバージョンが利用可能',
  update_content_title:
    'バージョン {s1} {s2} Linuxが利用可能である場合、バージョンを使用しています{s3}、 今すぐアップデート？',
  update_content_subtitle: '{s1} バージョンに含まれるもの：',
  update_btn_cancel: 'このバージョンをスキップ',
  update_btn_confirm: 'ダウンロード',
  error_crash_title: '運用リソースが不足しています',
  error_crash_info: '問題が発生した場合、APPで再起動と復元ができます',
  error_unresponsive_title: 'アプリが応答していません',
  error_unresponsive_info: '問題が発生した場合、APPが復旧を手伝ってくれます',
  error_reload: 'リロード',
  error_close: '閉じる',
  error_waiting: '待機中',
  tray_open: ' {s}を開けて',
  tray_close: '{s}を終了',
  copy: 'コピー',
  cut: '切る',
  paste: 'ペースト',
  titlebar_maximize: '最大化',
  titlebar_minimize: '最小化',
  titlebar_restoreDown: '下に向かって還元する',
  titlebar_close: '閉じる',
};
