/*
 * Holds the French wording of the sign-in pages. `site.ts` registers it under `fr` for the
 * international site only, and `t` reads a text from it by key when `fr` is the page's language.
 * The `Texts` annotation makes the compiler check the keys against the type that `en.ts` exports,
 * so a key has to be added or renamed in both places.
 */
import type { Texts } from './en.ts';

/**
 * `t` replaces only the first `{s}` of a text, so a translation can move the placeholder but not
 * repeat it: `t('send_again_in', '30')` gives "Renvoyer dans 30 s". Without a value the
 * placeholder becomes empty. Keys must keep their exact spelling, even `accout_at_risk`, because
 * `failureOf` in `server.ts` returns some of them as the message to show. The policy texts contain
 * HTML links, whose tags and paths must survive a translation. Apostrophes are typographic (’), as
 * a straight one would end the string literal. The 8 in `short_password` is plain text and doesn't
 * follow the validator.
 */
export const fr: Texts = {
  sign_in: 'Se connecter',
  signing_in: 'Connexion…',
  sign_up: 'S’inscrire',
  sign_create_free_account: 'Créer un compte gratuit',
  no_account: 'Première visite ?',
  have_account: 'Vous avez déjà un compte ?',
  account: 'E-mail ou numéro de téléphone',
  password: 'Mot de passe',
  new_password: 'Nouveau mot de passe',
  show: 'Afficher',
  hide: 'Masquer',
  forgot_password: 'Mot de passe oublié ?',
  back_login: 'Retour à la connexion',
  back_bind: 'Retour à l’association WeChat',
  try_another_way: 'Essayer autrement',
  use_without_account: 'Utiliser sans compte',
  no_server:
    'Il n’y a pas encore de serveur auquel se connecter. Vous pouvez commencer sans compte : tout reste sur cet ordinateur.',
  no_server_to_send: 'Envoi impossible : il n’y a pas encore de serveur.',

  enter_account: 'Saisissez votre e-mail ou votre numéro de téléphone',
  wrong_account: 'Cela ne ressemble ni à un e-mail ni à un numéro de téléphone',
  enter_password: 'Saisissez votre mot de passe',
  short_password: 'Utilisez au moins 8 caractères',
  enter_code: 'Saisissez le code',
  enter_captcha: 'Terminez d’abord le contrôle de sécurité',

  offline: 'Serveur injoignable. Vérifiez votre connexion et réessayez.',
  request_failed: 'Cela n’a pas fonctionné. Réessayez dans un instant.',
  wrong_login: 'Le compte ou le mot de passe est incorrect',
  account_taken: 'Ce compte existe déjà. Essayez de vous connecter.',
  wrong_code: 'Ce code est incorrect ou a expiré',
  wrong_captcha: 'Les caractères ne correspondent pas. Essayez avec la nouvelle image.',
  too_many_attempts: 'Trop de tentatives. Patientez quelques minutes.',
  accout_at_risk: 'Votre compte est peut-être en danger',
  limit_the_login:
    'Nous avons remarqué des connexions inhabituelles et suspendu les nouvelles pour vous protéger. Réinitialisez votre mot de passe pour continuer.',
  know_it_btn: 'J’ai compris',
  close: 'Fermer',

  captcha: 'Caractères de l’image',
  captcha_picture: 'Afficher une autre image',
  code: 'Code de vérification',
  confirm: 'Confirmer',
  sending: 'Envoi…',
  send_again: 'Renvoyer',
  send_again_in: 'Renvoyer dans {s} s',
  code_from_app: 'Saisissez le code affiché par votre application d’authentification.',
  code_sent_to: 'Nous avons envoyé un code à {s}. Il peut mettre une minute à arriver.',
  confirm_sign_in: 'Confirmez votre identité',
  confirm_account: 'Confirmez votre compte',

  agree_policy_hint: 'Veuillez d’abord lire et accepter les conditions',
  agree_to_policy:
    'J’accepte les <a href="/about/tos">conditions d’utilisation</a> et la <a href="/about/privacy">politique de confidentialité</a>',
  agree_policy_new:
    'En créant un compte, vous acceptez les <a href="/about/tos">conditions d’utilisation</a> et la <a href="/about/privacy">politique de confidentialité</a>.',

  reset_password: 'Réinitialiser le mot de passe',
  reset_password_hint: 'Indiquez votre compte : nous vous enverrons un lien ou un code.',
  reset_password_send: 'Envoyer',
  reset_password_save: 'Enregistrer le nouveau mot de passe',
  reset_password_send_email_info:
    'Nous avons envoyé un e-mail à {s}. Suivez le lien qu’il contient pour choisir un nouveau mot de passe.',
  reset_password_success_info:
    'Le mot de passe de {s} a été modifié. Vous pouvez maintenant l’utiliser pour vous connecter.',
  your_account: 'votre compte',
  no_user_info: 'Ce compte est introuvable',
  input_again: 'Essayer un autre compte',
  link_invalid_info: 'Ce lien a expiré ou a déjà été utilisé. Demandez-en un nouveau.',
  email_verifiy: 'Confirmation de l’e-mail',
  verify_failed: 'Nous n’avons pas pu confirmer votre adresse e-mail. Le lien a peut-être expiré.',
  verify_success: 'Votre adresse e-mail est confirmée.',
};
