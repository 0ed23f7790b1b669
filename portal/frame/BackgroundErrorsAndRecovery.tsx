import { useEffect } from 'react'
import { BackgroundErrorList } from '#kit/actions/BackgroundErrorList.tsx'
import { clearBackgroundErrors } from '#kit/actions/backgroundErrors.ts'
import { sessionEndStore } from '#kit/topbar/sessionEnd.ts'
import { FormRecoveryPrompt } from '#kit/unsaved/FormRecoveryPrompt.tsx'

/**
 * Shows errors of actions whose screen is already closed, and offers to restore unsaved text, for example after a
 * crash. It is above every page, but does not cover the composer.
 */
export function BackgroundErrorsAndRecovery() {
  // Clear the errors when this unmounts, because the next user must not see them. After a switch to another client,
  // keep them: the user is the same, and may not have read them yet.
  useEffect(
    () => () => {
      if (sessionEndStore.get()?.kind !== 'company') clearBackgroundErrors()
    },
    [],
  )
  return (
    <div className="fixed inset-x-3 bottom-30 z-popup mx-auto grid max-w-140 gap-2 empty:hidden print:hidden">
      <BackgroundErrorList />
      {/* Hidden while a dialog is open, since dialogs contain a prompt of their own. */}
      <FormRecoveryPrompt className="rounded-control shadow-float [body:has([data-overlay])_&]:hidden" />
    </div>
  )
}
