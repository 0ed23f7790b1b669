import { asRecord } from '#base/values.ts'
import { interruptedWork } from '#kit/unsaved/interrupted.ts'
import { emptyMailForm, type MailForm } from '#messages/mailForm.ts'
import { areRows } from '../../shared/checked.ts'
import type { InterruptedKind } from '../../shared/forms/InterruptedWork.tsx'
import type { ComposeState } from './composition.ts'

const START = 'correo:'

export const interruptionOf = (key: string) => START + key

export type KeptMail = Pick<ComposeState, 'base' | 'form' | 'extraAttachments'>

const isMailForm = (form: unknown): form is MailForm =>
  Object.keys(emptyMailForm()).every((name) => typeof asRecord(form)[name] === 'string')

export const INTERRUPTED_MAILS: InterruptedKind<KeptMail> = {
  read: () =>
    interruptedWork(START).flatMap(({ id, record }) => {
      const work = record as KeptMail
      return isMailForm(work.form) && areRows(work.extraAttachments) ? { id, work } : []
    }),
  tell: ({ form }) => `Quedó un correo sin guardar${form.to.trim() && ` para ${form.to.trim()}`}`,
  resumeLabel: 'Seguir escribiéndolo',
}
