import { type Demo, statePerOwner } from './demo.ts'

export type Mail = {
  to: string
  /** The sender, if a user sent the mail from their own mailbox. */
  from?: string
  cc?: string
  attachments?: string[]
  subject: string
  text: string
  /** The link in the mail, as a path on this server. */
  link?: string
  sentAt: number
}

/** Newest first. */
export const mailboxOf = statePerOwner((_: Demo): Mail[] => [])

/** Stores a mail instead of sending it. `/__demo/mail` shows it. */
export function sendMail(demo: Demo, mail: Omit<Mail, 'sentAt'>) {
  mailboxOf(demo, demo).unshift({ ...mail, sentAt: demo.now() })
}
