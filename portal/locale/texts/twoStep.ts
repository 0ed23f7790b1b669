/*
 * Holds the texts for two-step verification at sign-in. One path asks for the code from an
 * authenticator app, with a recovery code as the other choice; the other path sets the feature up
 * by scanning a QR code, typing the digits and saving the recovery codes. The codes are announced
 * as shown once and usable once each, so the user must be able to copy them before continuing.
 * Strings are ordered Spanish, English, Portuguese.
 */
import { defineTexts } from '../translate.ts'

/**
 * The length of 6 digits is written into twostep.sub, twostep.enroll_sub and twostep.code, in
 * three languages each, so a new length means editing nine strings. twostep.perhaps_on differs
 * from twostep.error: the setup may have worked although its result is unknown, so the user is
 * told to sign in again and generate recovery codes rather than repeat the setup. It spells out
 * the path Settings → Account, which must match the menu labels in each language.
 */
export const twoStepTexts = defineTexts({
  own: {
    'twostep.title': ['Verificación en dos pasos', 'Two-step verification', 'Verificação em duas etapas'],
    'twostep.sub': ['Ingresá el código de 6 dígitos de tu app de autenticación.', 'Enter the 6-digit code from your authenticator app.', 'Digite o código de 6 dígitos do seu app autenticador.'],
    'twostep.recovery_sub': ['Escribí uno de tus códigos de recuperación.', 'Type one of your recovery codes.', 'Digite um dos seus códigos de recuperação.'],
    'twostep.enroll_title': ['Activá la verificación en dos pasos', 'Set up two-step verification', 'Ative a verificação em duas etapas'],
    'twostep.enroll_sub': [
      'Tu empresa la pide. Escaneá el código con tu app de autenticación y escribí los 6 dígitos.',
      'Your company requires it. Scan the code with your authenticator app and type the 6 digits.',
      'Sua empresa exige. Escaneie o código com seu app autenticador e digite os 6 dígitos.',
    ],
    'twostep.qr': ['Código QR para tu app de autenticación', 'QR code for your authenticator app', 'Código QR para o seu app autenticador'],
    'twostep.code': ['Código de 6 dígitos', '6-digit code', 'Código de 6 dígitos'],
    'twostep.recovery_code': ['Código de recuperación', 'Recovery code', 'Código de recuperação'],
    'twostep.checking': ['Verificando…', 'Checking…', 'Verificando…'],
    'twostep.continue': ['Continuar', 'Continue', 'Continuar'],
    'twostep.activate': ['Activar e ingresar', 'Activate and sign in', 'Ativar e entrar'],
    'twostep.no_app': ['No puedo usar mi app', "I can't use my app", 'Não consigo usar meu app'],
    'twostep.use_app': ['Usar mi app de autenticación', 'Use my authenticator app', 'Usar meu app autenticador'],
    'twostep.back': ['Volver', 'Back', 'Voltar'],
    'twostep.error': ['No pudimos verificar el código.', "We couldn't verify the code.", 'Não foi possível verificar o código.'],
    'twostep.perhaps_on': [
      'Puede que la verificación ya esté activada. Volvé a ingresar y generá tus códigos de recuperación en Configuración → Cuenta.',
      'Verification may already be on. Sign in again and get your recovery codes under Settings → Account.',
      'A verificação talvez já esteja ativa. Entre novamente e gere seus códigos de recuperação em Configurações → Conta.',
    ],
    'twostep.codes_title': ['Guardá tus códigos de recuperación', 'Save your recovery codes', 'Guarde seus códigos de recuperação'],
    'twostep.codes_sub': [
      'Cada uno sirve una sola vez si perdés el celular. No los vamos a mostrar de nuevo.',
      "Each one works once if you lose your phone. We won't show them again.",
      'Cada um vale uma única vez se você perder o celular. Não vamos mostrá-los de novo.',
    ],
    'twostep.copy': ['Copiar los códigos', 'Copy codes', 'Copiar os códigos'],
    'twostep.saved': ['Ya los guardé, continuar', 'I saved them, continue', 'Já guardei, continuar'],
  },
})
