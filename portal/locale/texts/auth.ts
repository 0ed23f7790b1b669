/*
 * Supplies the wording for logging in and for the links and hints around it, such as a forgotten
 * password, the terms and a return to the home page. The rows hold Spanish, English and Portuguese
 * in that order. Shared vocabulary sits under keys and additions with the same "auth." prefix
 * under own.
 */
import { defineTexts } from '../translate.ts'

/**
 * "auth.login_titulo" and "auth.ingresar" are both "Log in" in English and "Entrar" in Portuguese,
 * but differ in Spanish, so they cannot be merged. "auth.quizas" opens with "Even so" and
 * therefore makes sense only after another message; it is meant for an outcome that is not known,
 * where the action may have succeeded despite the error. "auth.ingresando" is the progress form of
 * "auth.ingresar" and ends in the single character "…".
 */
export const authTexts = defineTexts({
  keys: {
    'auth.pie': ['BRIVOK · tu entidad al día', 'BRIVOK · your platform, up to date', 'BRIVOK · sua entidade em dia'],
    'auth.login_titulo': ['Iniciar sesión', 'Log in', 'Entrar'],
    'auth.login_sub': [
      'Ingresá con tu cuenta para seguir trabajando con tus datos.',
      'Log in with your account to keep working with your data.',
      'Entre com sua conta para continuar trabalhando com seus dados.',
    ],
    'auth.usuario': ['Usuario', 'Email', 'Usuário'],
    'auth.usuario_ph': ['nombre@tuempresa.com', 'name@yourcompany.com', 'nome@suaempresa.com'],
    'auth.clave': ['Contraseña', 'Password', 'Senha'],
    'auth.ingresar': ['Ingresar', 'Log in', 'Entrar'],
    'auth.ingresando': ['Ingresando…', 'Logging in…', 'Entrando…'],
    'auth.login_error': ['No se pudo iniciar sesión', "Couldn't log in", 'Não foi possível entrar'],
    'auth.sin_cuenta': ['¿No tenés cuenta? Creala gratis', 'No account yet? Create one for free', 'Não tem conta? Crie a sua grátis'],
  },
  own: {
    'auth.quizas': [
      'Aun así, puede que ya esté hecho. Fijate si te llegó un correo nuestro o probá ingresar. Si no, volvé a intentar.',
      'Even so, it may already be done. Check whether you got an email from us, or try to log in. If not, try again.',
      'Mesmo assim, talvez já esteja feito. Veja se chegou um e-mail nosso ou tente entrar. Se não der, tente de novo.',
    ],
    'auth.volver_inicio': ['Volver al inicio', 'Back to home', 'Voltar ao início'],
    'auth.mostrar_clave': ['Mostrar contraseña', 'Show password', 'Mostrar senha'],
    'auth.ocultar_clave': ['Ocultar contraseña', 'Hide password', 'Ocultar senha'],
    'auth.o_tambien': ['o también', 'or continue with', 'ou continue com'],
    'auth.terminos': ['Términos', 'Terms', 'Termos'],
    'auth.privacidad': ['Privacidad', 'Privacy', 'Privacidade'],
    'auth.reembolsos': ['Reembolsos', 'Refunds', 'Reembolsos'],
    'auth.olvido': ['¿Olvidaste la contraseña?', 'Forgot password?', 'Esqueceu a senha?'],
    'auth.confirmar_correo': ['Confirmar mi correo', 'Confirm your email', 'Confirmar meu e-mail'],
  },
})
