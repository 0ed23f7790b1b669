import type { ServiceEmail } from '#core/api/systemRecords.ts'
import { type Demo, stateOf } from '../../demo.ts'

/** The sender of the service's own mail, and the two Google accounts. Secret keys are not stored. */
export const serviceMailOf = stateOf(({ organizations }: Demo) => {
  const sender = organizations.some(({ sample }) => sample) ? 'hola@demo.test' : ''
  const settings: ServiceEmail = {
    provider: 'google',
    senderName: 'BRIVOK AI',
    senderEmail: sender,
    replyTo: '',
    sendAs: '',
    signatureName: 'El equipo de BRIVOK',
    signatureRole: '',
    onboardingEnabled: true,
  }
  return { settings, hasKey: false, senderAccount: sender, inboxAccount: '' }
})
