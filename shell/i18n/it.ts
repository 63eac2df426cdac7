/*
 * Holds the Italian texts, which chooseLanguage selects by the first two letters of the locale, so
 * "it-CH" leads here as well as "it".
 */
import type { Texts } from './en.ts';

/**
 * Each value must keep the placeholders of its English counterpart, because the compiler sees only
 * strings: without {s} in tray_open, the product name would silently be missing from the
 * notification's click label.
 */
export const it: Texts = {
  key: 'it',
  complete: 'Completato',
  update_title: 'Nuova versione disponibile',
  update_content_title:
    'La versione {s1} per {s2} Linux è disponibile, stai utilizzando la versione {s3}, aggiornare ora?',
  update_content_subtitle: 'La versione {s1} include:',
  update_btn_cancel: 'Salta Questa Versione',
  update_btn_confirm: 'Scarica',
  error_crash_title: 'Risorse operative insufficienti',
  error_crash_info: "Se incontri un problema, l'APP può aiutarti a riavviare e ripristinare",
  error_unresponsive_title: "L'APP non risponde",
  error_unresponsive_info: "Se incontri un problema, l'APP può aiutarti a recuperare",
  error_reload: 'Ricarica',
  error_close: 'Chiudi',
  error_waiting: 'In attesa',
  tray_open: 'Apri {s}',
  tray_close: 'Esci da {s}',
  copy: 'Copia',
  cut: 'Taglia',
  paste: 'Incolla',
  titlebar_maximize: 'Maximizzazione',
  titlebar_minimize: 'Minimizzare',
  titlebar_restoreDown: 'Riduzione verso il basso',
  titlebar_close: 'Chiudi',
};
