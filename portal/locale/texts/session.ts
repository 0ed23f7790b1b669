import { defineTexts } from '../translate.ts'

/**
 * The text that tells why a session has ended, and the texts of the settings that the frame needs before the settings
 * are downloaded.
 */
export const sessionTexts = defineTexts({
  own: {
    'session.ended_typed': [
      'Tu sesión terminó. Ingresá de nuevo y volvé al mismo lugar para seguir con lo que estabas escribiendo.',
      'Your session has ended. Log in again and go back to the same place to continue what you were writing.',
      'Sua sessão terminou. Entre de novo e volte ao mesmo lugar para continuar o que estava escrevendo.',
    ],
  },
  keys: {
    'set.sin_servidor': ['No se pudo conectar con el servidor.', "Couldn't reach the server.", 'Não foi possível conectar com o servidor.'],
    'set.drive_ok': ['Listo, Google Drive quedó conectado.', 'Google Drive is connected.', 'Pronto, o Google Drive foi conectado.'],
    'set.drive_no': [
      'No se conectó Google Drive: cancelaste el permiso.',
      "Google Drive wasn't connected: you cancelled the permission.",
      'O Google Drive não foi conectado: você cancelou a permissão.',
    ],
    'set.drive_fail': ['No se pudo conectar Google Drive. Probá de nuevo.', "Couldn't connect Google Drive. Try again.", 'Não foi possível conectar o Google Drive. Tente de novo.'],
    'set.mail_ok': ['Listo, tu correo quedó conectado.', 'Your email is connected.', 'Pronto, seu e-mail foi conectado.'],
    'set.mail_no': ['No se conectó el correo: cancelaste el permiso.', "Email wasn't connected: you cancelled the permission.", 'O e-mail não foi conectado: você cancelou a permissão.'],
    'set.mail_fail': ['No se pudo conectar el correo. Probá de nuevo.', "Couldn't connect your email. Try again.", 'Não foi possível conectar o e-mail. Tente de novo.'],
  },
})
