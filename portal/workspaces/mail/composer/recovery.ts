import { asRecord } from '#base/values.ts'
import { findRecoveries } from '#kit/unsaved/recovery.ts'
import { emptyMailForm, type MailForm } from '#messages/mailForm.ts'
import type { RecoveryKind } from '../../shared/forms/RecoveredWork.tsx'
import { isRecordList } from '../../shared/validateResponse.ts'
import type { ComposeState } from './composition.ts'

const ID_PREFIX = 'correo:'

export const mailRecoveryIdFor = (key: string) => ID_PREFIX + key

export type RecoveredMail = Pick<ComposeState, 'base' | 'form' | 'extraAttachments'>

const isMailForm = (form: unknown): form is MailForm =>
  Object.keys(emptyMailForm()).every((name) => typeof asRecord(form)[name] === 'string')

export const MAIL_RECOVERY: RecoveryKind<RecoveredMail> = {
  read: () =>
    findRecoveries(ID_PREFIX).flatMap(({ id, record }) => {
      const work = record as RecoveredMail
      return isMailForm(work.form) && isRecordList(work.extraAttachments) ? { id, work } : []
    }),
  describe: ({ form }) => `Quedó un correo sin guardar${form.to.trim() && ` para ${form.to.trim()}`}`,
  resumeLabel: 'Seguir escribiéndolo',
}
