import { defineTexts } from '../translate.ts'

export const securityTexts = defineTexts({
  own: {
    'security.browser': ['Navegador', 'Browser', 'Navegador'],
    'security.on': ['Activada', 'On', 'Ativada'],
    'security.about': [
      'Además de la contraseña, te pedimos un código de una app de tu celular cada vez que ingresás.',
      'Besides your password, we ask for a code from an app on your phone each time you sign in.',
      'Além da senha, pedimos um código de um app do seu celular sempre que você entra.',
    ],
    'security.required': [
      'Tu empresa la pide: la vas a configurar la próxima vez que ingreses.',
      "Your company requires it: you'll set it up the next time you sign in.",
      'Sua empresa exige: você vai configurá-la na próxima vez que entrar.',
    ],
    'security.set_up': ['Activar', 'Set up', 'Ativar'],
    'security.scan': [
      '1. Escaneá este código con una app de autenticación (Google Authenticator, Microsoft Authenticator, 1Password…).',
      '1. Scan this code with an authenticator app (Google Authenticator, Microsoft Authenticator, 1Password…).',
      '1. Escaneie este código com um app autenticador (Google Authenticator, Microsoft Authenticator, 1Password…).',
    ],
    'security.qr': ['Código QR', 'QR code', 'Código QR'],
    'security.key': ['Si no podés escanearlo, escribí esta clave en la app:', "If you can't scan it, type this key in the app:", 'Se não conseguir escanear, digite esta chave no app:'],
    'security.type_code': ['2. Escribí el código que muestra la app para confirmar.', '2. Type the code the app shows to confirm.', '2. Digite o código que o app mostra para confirmar.'],
    'security.code': ['Código de 6 dígitos de tu app de autenticación', '6-digit code from your authenticator app', 'Código de 6 dígitos do seu app autenticador'],
    'security.confirm': ['Confirmar y activar', 'Confirm and turn on', 'Confirmar e ativar'],
    'security.codes_left': ['{n|Te queda|Te quedan} {n} {n|código|códigos} de recuperación', '{n} recovery {n|code|codes} left', '{n|Resta|Restam} {n} {n|código|códigos} de recuperação'],
    'security.renew': ['Generar códigos nuevos', 'Get new codes', 'Gerar novos códigos'],
    'security.turn_off': ['Desactivar', 'Turn off', 'Desativar'],

    'security.codes': ['Códigos de recuperación', 'Recovery codes', 'Códigos de recuperação'],
    'security.codes_hint': [
      'Guardalos en un lugar seguro. Cada uno sirve una sola vez si perdés el celular y no los vamos a mostrar de nuevo.',
      "Save them somewhere safe. Each one works once if you lose your phone, and we won't show them again.",
      'Guarde-os em um lugar seguro. Cada um vale uma única vez se você perder o celular, e não vamos mostrá-los de novo.',
    ],
    'security.codes_saved': ['Ya los guardé', 'I saved them', 'Já guardei'],
    'security.perhaps_renewed': [
      'Si la verificación quedó activada, generá códigos de recuperación nuevos: los que tenías quizás ya no sirvan.',
      'If verification is on, get new recovery codes: the ones you had may no longer work.',
      'Se a verificação ficou ativada, gere novos códigos de recuperação: os que você tinha talvez não funcionem mais.',
    ],

    'security.team': ['Pedir la verificación en dos pasos a todo el equipo', 'Require two-step verification for everyone', 'Exigir a verificação em duas etapas de toda a equipe'],
    'security.team_failed': [
      'No pudimos ver si tu equipo tiene que usar la verificación en dos pasos.',
      'We could not check whether your team has to use two-step verification.',
      'Não conseguimos ver se sua equipe precisa usar a verificação em duas etapas.',
    ],
    'security.team_hint': [
      'Quien no la tenga la configura justo después de escribir su contraseña, antes de entrar.',
      'People without it set it up right after entering their password, before getting in.',
      'Quem não tiver configura logo depois de digitar a senha, antes de entrar.',
    ],
    'security.member_on': ['Dos pasos', 'Two-step on', 'Duas etapas'],
    'security.member_remove': ['Quitar dos pasos', 'Remove two-step', 'Remover duas etapas'],
    'security.member_question': [
      '{name} va a tener que volver a configurar la verificación en dos pasos. Usalo si perdió el celular.',
      '{name} will have to set up two-step verification again. Use this if they lost their phone.',
      '{name} vai precisar configurar de novo a verificação em duas etapas. Use isto se a pessoa perdeu o celular.',
    ],
    'security.remove': ['Quitar', 'Remove', 'Remover'],
  },
})
