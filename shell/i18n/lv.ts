/*
 * Holds the Latvian texts, which chooseLanguage selects only when the whole locale is "lv",
 * without a region.
 */
import type { Texts } from './en.ts';

/**
 * The type requires the same keys as English but accepts any string as a value. The key entry must
 * therefore be kept equal to the language's name in the tables of index.ts by hand, as must the
 * placeholders.
 */
export const lv: Texts = {
  key: 'lv',
  complete: 'Pabeigts',
  update_title: 'Jauna versija pieejama',
  update_content_title:
    'Versija {s1} operētājsistēmai {s2} Linux ir pieejama, pašlaik lietojat versiju {s3}, vai atjaunināt tūlīt?',
  update_content_subtitle: '{s1} versija ietver:',
  update_btn_cancel: 'Izlaist šo versiju',
  update_btn_confirm: 'Lejupielādēt',
  error_crash_title: 'Nepietiekami operatīvie resursi',
  error_crash_info: 'Ja rodas problēma, lietotne var palīdzēt jums restartēt un atjaunot',
  error_unresponsive_title: 'Aplikācija neatbild',
  error_unresponsive_info: 'Ja sastopat problēmu, lietotne var jums palīdzēt atgūties',
  error_reload: 'Pārlādēt',
  error_close: 'Aizvērt',
  error_waiting: 'Gaidīšana',
  tray_open: 'Atvērt {s}',
  tray_close: 'Iziet {s}',
  copy: 'Kopēt',
  cut: 'Izgriezt',
  paste: 'Ielīmējiet',
  titlebar_maximize: 'Maksimizacija',
  titlebar_minimize: 'Minimalizēti',
  titlebar_restoreDown: 'Aukštajai nivelamžiai',
  titlebar_close: 'Čiausnyti',
};
