/*
 * Holds the Lithuanian texts, which chooseLanguage selects only when the whole locale is "lt"; a
 * longer form such as "lt-LT" gets English.
 */
import type { Texts } from './en.ts';

/**
 * The name of this constant matters beyond this table: index.ts uses it as the property name in
 * its tables, and so as the Language value that chooseLanguage returns for this locale.
 */
export const lt: Texts = {
  key: 'lt',
  complete: 'Užbaigta',
  update_title: 'Nauja versija pasiekiama',
  update_content_title:
    'Versija {s1} skirta {s2} Linux jau pasiekiama, šiuo metu naudojate versiją {s3}, atnaujinti dabar?',
  update_content_subtitle: '{s1} versija apima:',
  update_btn_cancel: 'Praleisti šią versiją',
  update_btn_confirm: 'Atsisiųsti',
  error_crash_title: 'Nepakankami veikimo ištekliai',
  error_crash_info: 'Jei susiduriate su problema, programa gali padėti jums iš naujo paleisti ir atkurti.',
  error_unresponsive_title: 'Aplikacija neatsako',
  error_unresponsive_info: 'Jei susidursite su problema, programa gali jums padėti atsigauti.',
  error_reload: 'Įkelti iš naujo',
  error_close: 'Uždaryti',
  error_waiting: 'Laukiama',
  tray_open: 'Atidarykite {s}',
  tray_close: 'Išeiti iš {s}',
  copy: 'Kopijuoti',
  cut: 'Iškirpti',
  paste: 'Įklijuoti',
  titlebar_maximize: 'Maksimalizuoti',
  titlebar_minimize: 'Minimiuoti',
  titlebar_restoreDown: 'Žemintis atgal',
  titlebar_close: 'Uždarykite',
};
