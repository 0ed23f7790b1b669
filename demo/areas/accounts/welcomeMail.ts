import { DAY_MS } from '#locale/calendar.ts'
import type { User } from '../../accounts.ts'
import { type Demo, statePerOwner } from '../../demo.ts'
import { sendMail } from '../../mailbox.ts'
import { serviceMailOf } from '../administration/serviceMail.ts'
import { createTokenStore, newToken } from './tokenStore.ts'

export const mailPreferenceTokensOf = statePerOwner((demo: Demo) => createTokenStore<User>(demo, 365 * DAY_MS))

export function sendWelcomeMail(demo: Demo, user: User) {
  if (user.declinesHelpMail || !serviceMailOf(demo, demo).settings.onboardingEnabled) return
  sendMail(demo, {
    to: user.username,
    subject: 'Te damos la bienvenida a BRIVOK',
    text: `Hola, ${user.name}. Tu cuenta está lista. Si no querés recibir correos de bienvenida y ayuda, abrí este enlace.`,
    link: `/email-preferences#${mailPreferenceTokensOf(demo, demo).issue(user, newToken())}`,
  })
}
