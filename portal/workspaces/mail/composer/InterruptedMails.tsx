import { useState } from 'react'
import { endSentence } from '#base/text.ts'
import { forgetInterrupted } from '../../shared/forms/interrupted.ts'
import { RetryLink } from '../../shared/page/Notices.tsx'
import { interruptedMails, type KeptMail } from './interrupted.ts'

/** Offers what an interruption has left unsaved. */
export function InterruptedMails({ onContinue }: { onContinue: (mail: KeptMail) => Promise<boolean> }) {
  const [kept, setKept] = useState(interruptedMails)

  function forget(id: string) {
    forgetInterrupted(id)
    setKept(interruptedMails())
  }
  const resume = async (id: string, mail: KeptMail) => (await onContinue(mail)) && forget(id)

  return kept.map(({ id, mail }) => (
    <p key={id} role="status" className="wrap-anywhere rounded-control bg-warn-soft px-3 py-2 text-compact text-warn">
      {endSentence(`Quedó un correo sin guardar${mail.form.to.trim() && ` para ${mail.form.to.trim()}`}`)}
      <RetryLink onClick={() => resume(id, mail)}>Seguir escribiéndolo</RetryLink>
      <RetryLink onClick={() => forget(id)}>Descartarlo</RetryLink>
    </p>
  ))
}
