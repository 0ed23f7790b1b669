// Shared parts of the two connection forms: the dialog, the form around the fields, and the view after saving.
import { createContext, type FormEvent, type ReactNode, type RefObject, use, useImperativeHandle, useRef } from 'react'
import { classNames } from '#core/ui/classNames.ts'
import { dialogClasses } from '#core/ui/dialogClasses.ts'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { DialogHeader, Modal } from '#kit/dialogs/Dialog.tsx'
import type { useLeaveCheck } from '#kit/fields/useLeaveCheck.ts'
import { LockIcon } from '#locale/brivokUiIcons.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { connectionTexts } from '#locale/texts/connections.ts'
import { credentialTexts } from '#locale/texts/credentials.ts'
import { useTexts } from '#locale/translate.ts'
import type { Continuation } from './useContinueInChat.ts'

export const CONNECTION_QUERY_KEYS = ['platforms', 'requests', 'request', 'connections', 'accounts', 'sites'] as const

export type DialogControl = { nombre: string; open: boolean; onOpenChange: (open: boolean) => void }

type LeaveCheck = ReturnType<typeof useLeaveCheck>

/** The form's check for unsaved data. The dialog runs this check before it closes. */
const FormLeaveCheckContext = createContext<RefObject<LeaveCheck | null>>({ current: null })

export function CredentialDialog(props: DialogControl & { className?: string; children: ReactNode }) {
  const t = useTexts(credentialTexts)
  const leave = useRef<LeaveCheck>(null)
  const close = () => props.onOpenChange(false)
  return (
    <Modal
      open={props.open}
      onClose={() => (leave.current ? void leave.current.ask(close) : close())}
      className={classNames(dialogClasses.content, 'max-h-[90dvh]', props.className)}
    >
      <DialogHeader title={t('cred.connect', { nombre: props.nombre })} subtitle={t('cred.not_in_chat')} />
      <FormLeaveCheckContext value={leave}>{props.children}</FormLeaveCheckContext>
    </Modal>
  )
}

type FormProps = {
  note: string
  disabled?: boolean
  action: { busy: boolean; running?: string; error?: string }
  leave: LeaveCheck
  onSave: () => void
  children: ReactNode
}

export const SAVE_ACTION = 'save'

export function CredentialForm({ note, disabled, action, leave, onSave, children }: FormProps) {
  const t = useTexts(commonTexts, connectionTexts)
  const saving = action.running === SAVE_ACTION
  useImperativeHandle(use(FormLeaveCheckContext), () => leave, [leave])

  function submit(event: FormEvent) {
    event.preventDefault()
    if (!disabled) onSave()
  }

  return (
    <form onSubmit={submit} noValidate autoComplete="off" className="flex min-h-0 flex-col">
      <div className="flex min-h-0 flex-col gap-4 overflow-y-auto px-6 py-5">
        <p className="flex gap-2 rounded-control bg-soft px-3 py-2.5 text-muted text-note">
          <LockIcon className="mt-px" />
          {note}
        </p>
        {children}
      </div>
      <div className={dialogClasses.footer}>
        <ActionLine error={action.error} className="w-full" />
        <button type="submit" disabled={action.busy || disabled} className={dialogClasses.primary}>
          {t(saving ? 'c.guardando' : 'conn.save')}
        </button>
      </div>
    </form>
  )
}

export function SavedView({ text, continuation }: { text: string; continuation: Continuation }) {
  const t = useTexts(credentialTexts)
  const { offered, sent, error, sendFromButton } = continuation
  return (
    <>
      <div className="flex flex-col gap-2 px-6 py-5">
        <ActionLine notice={text} />
        <ActionLine error={error} />
      </div>
      {offered && (
        <div className={dialogClasses.footer}>
          <button type="button" disabled={sent} onClick={sendFromButton} className={dialogClasses.primary}>
            {t(sent ? 'cred.continuing' : 'cred.continue')}
          </button>
        </div>
      )}
    </>
  )
}
