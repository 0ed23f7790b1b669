import { type Demo, stateOf } from './demo.ts'

export type Mail = {
  to: string
  /** Of a mail that a user sent from their own mailbox. */
  from?: string
  cc?: string
  attachments?: string[]
  subject: string
  text: string
  /** The address that the mail asks its reader to open, from the server's root. */
  link?: string
  sentAt: number
}

/** Newest first. */
export const mailboxOf = stateOf((_: Demo): Mail[] => [])

/** Nothing leaves the machine: what would be sent can be read at `/__demo/mail`. */
export function sendMail(demo: Demo, mail: Omit<Mail, 'sentAt'>) {
  mailboxOf(demo, demo).unshift({ ...mail, sentAt: demo.now() })
}
