import type { ServiceEmail } from '#core/api/systemRecords.ts'
import { type Demo, statePerOwner } from '../../demo.ts'

/**
 * The settings for the service's own mail. `senderAccount` is the Google account that can send the mail, and
 * `inboxAccount` the one that creates inboxes. `hasKey` says whether a provider's key was entered. The key is not
 * stored.
 */
export const serviceMailOf = statePerOwner(({ organizations }: Demo) => {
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
