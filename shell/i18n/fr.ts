/*
 * Holds the French texts, which chooseLanguage selects by the first two letters of the locale, so
 * "fr-CA" and "fr" both lead here.
 */
import type { Texts } from './en.ts';

/**
 * The Texts annotation turns a missing or misspelled key into a compile error. Placeholders are
 * not checked: update_content_title needs {s1} for the offered version and {s3} for the one in
 * use.
 */
export const fr: Texts = {
  key: 'fr',
  complete: 'Terminé',
  update_title: 'Nouvelle version disponible',
  update_content_title:
    'La version {s1} pour {s2} Linux est disponible, vous utilisez la version {s3}, Mettez à jour maintenant?',
  update_content_subtitle: '{s1} version comprend:',
  update_btn_cancel: 'Passez cette version',
  update_btn_confirm: 'Télécharger',
  error_crash_title: "Ressources d'exploitation insuffisantes",
  error_crash_info: "Si vous rencontrez un problème, l'APP peut vous aider à redémarrer et à restaurer.",
  error_unresponsive_title: "L'application ne répond pas.",
  error_unresponsive_info: "Si vous rencontrez un problème, l'APP peut vous aider à vous rétablir.",
  error_reload: 'Recharger',
  error_close: 'Fermer',
  error_waiting: 'En attente',
  tray_open: 'Ouvrez {s}',
  tray_close: 'Quitter {s}',
  copy: 'Copier',
  cut: 'Couper',
  paste: 'Coller',
  titlebar_maximize: 'Maximiser',
  titlebar_minimize: 'Minimiser',
  titlebar_restoreDown: 'Réduction vers le bas',
  titlebar_close: 'Fermer',
};
