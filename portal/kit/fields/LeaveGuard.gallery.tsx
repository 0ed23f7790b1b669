/*
 * Shows two ways to lose typed text. The cancel button asks through `leave.ask` and empties the
 * field in the callback, while the link starts a navigation, which `LeaveGuard` blocks in the
 * router as long as a check applies.
 */
import { useState } from 'react'
import { Link } from 'react-router'
import { Button, buttonVariants } from '#core/ui/Button.tsx'
import { Field } from './Field.tsx'
import { LeaveGuard } from './LeaveGuard.tsx'
import { TextInput } from './TextInput.tsx'
import { useLeaveCheck } from './useLeaveCheck.ts'

export function TypeAndLeave() {
  const [subject, setSubject] = useState('')
  // The text is compared untrimmed, so a single space already counts as a change. Emptying the
  // subject makes `changed` false again.
  const leave = useLeaveCheck({
    changed: subject !== '',
    message: 'El borrador guardado se conserva. Los cambios de esta edición se van a descartar.',
  })
  return (
    <div className="flex flex-wrap items-end gap-2">
      <Field label="Asunto" className="w-72">
        <TextInput value={subject} onChange={setSubject} />
      </Field>
      <Button onClick={() => leave.ask(() => setSubject(''))}>Cancelar</Button>
      <Link to="/gallery" className={buttonVariants({ variant: 'ghost', className: 'h-9' })}>
        Ir a otra pantalla
      </Link>
      {/* In the portal, the frame renders `LeaveGuard`. */}
      <LeaveGuard />
    </div>
  )
}
