/*
 * Holds the Portuguese texts, which chooseLanguage selects by the first two letters of the locale,
 * so "pt-BR" and "pt-PT" share this one table.
 */
import type { Texts } from './en.ts';

/**
 * No text falls back to English on its own: the fallback in chooseLanguage concerns the whole
 * language, so each key needs a Portuguese value here, which the Texts type enforces.
 */
export const pt: Texts = {
  key: 'pt',
  complete: 'Concluído',
  update_title: 'Nova versão disponível',
  update_content_title:
    'A versão {s1} para {s2} Linux está disponível, você está usando a versão {s3}, atualizar agora?',
  update_content_subtitle: '{s1} a versão inclui:',
  update_btn_cancel: 'Pular esta versão',
  update_btn_confirm: 'Baixar',
  error_crash_title: 'Recursos operacionais insuficientes',
  error_crash_info: 'Se você encontrar um problema, o APP pode ajudar você a reiniciar e restaurar',
  error_unresponsive_title: 'A aplicação não está a responder.',
  error_unresponsive_info: 'Se você encontrar um problema, o APP pode ajudá-lo a recuperar.',
  error_reload: 'Recarregar',
  error_close: 'Fechar',
  error_waiting: 'Aguardando',
  tray_open: 'Abrir {s}',
  tray_close: 'Sair de {s}',
  copy: 'cópia de',
  cut: 'Recortar',
  paste: 'Colar',
  titlebar_maximize: 'Maximização',
  titlebar_minimize: 'Minimização',
  titlebar_restoreDown: 'Redução para baixo',
  titlebar_close: 'Fechar',
};
