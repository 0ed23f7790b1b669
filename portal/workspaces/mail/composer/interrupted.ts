import { asRecord } from '#base/values.ts'
import { emptyMailForm, type MailForm } from '#messages/mailForm.ts'
import { areRows } from '../../shared/checked.ts'
import { interruptedWork } from '../../shared/forms/interrupted.ts'
import type { ComposeState } from './composition.ts'

const START = 'correo:'

export const interruptionOf = (key: string) => START + key

export type KeptMail = Pick<ComposeState, 'base' | 'form' | 'extraAttachments'>

const isMailForm = (form: unknown): form is MailForm =>
  Object.keys(emptyMailForm()).every((name) => typeof asRecord(form)[name] === 'string')

export const interruptedMails = () =>
  interruptedWork(START).flatMap(({ id, record }) => {
    const mail = record as KeptMail
    return isMailForm(mail.form) && areRows(mail.extraAttachments) ? { id, mail } : []
  })
