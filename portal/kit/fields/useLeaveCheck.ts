import { createContext, use, useInsertionEffect, useState } from 'react'
import { screenLanguage } from '#locale/language.ts'
import { kitTexts } from '#locale/texts/kit.ts'
import { textsIn } from '#locale/translate.ts'
import { waitForRunningActions } from '../actions/useAction.ts'
import { confirmDialog } from '../dialogs/confirmDialog.ts'

type Form = {
  changed: boolean
  /**
   * True while the form is being saved. `ask` then does nothing. If the user leaves in another way, a dialog
   * warns that saving continues.
   */
  busy?: boolean
  /**
   * Waits for running saves, and resolves to whether any changes are still unsaved. If none are, the user is not asked.
   */
  hasUnsavedChanges?: () => Promise<boolean>
  /**
   * Set this if the text survives a switch to another view of the page. The user then has to confirm only when leaving
   * the page.
   */
  keptAcrossViews?: boolean
  /** Set this if a company switch closes the form although the page stays. See `ClosesOnCompanyChange`. */
  closesOnCompanyChange?: boolean
  /** The text of the confirmation dialog. By default, it says that the typed text will be lost. */
  message?: string
  /** The title of the dialog. By default, it mentions unsaved changes. */
  title?: string
  /** The label of the button that discards the changes. */
  confirm?: string
}

type Action = () => unknown

/**
 * The part of the screen that contains a form. Closing the settings or a tab closes only the forms inside, not the
 * forms of the page behind.
 */
type Scope = 'page' | 'tab' | 'settings'
export const FormScope = createContext<Scope>('page')

/**
 * Set this to true around components that remount when the user switches the company. Their forms lose the typed text.
 */
export const ClosesOnCompanyChange = createContext(false)

function createLeaveCheck(form: Form, scope: Scope) {
  let bypassCount = 0
  const check = {
    form,
    scope,
    isActive: () => check.form.changed && !bypassCount,
    markSaved() {
      check.form = { ...check.form, changed: false }
    },
    async confirm() {
      const t = textsIn(screenLanguage(), kitTexts)
      if (check.form.busy) {
        return confirmDialog({ title: t('leave.saving'), message: t('leave.goes_on'), confirm: t('leave.anyway') })
      }
      const {
        title = t('leave.title'),
        message = t('leave.typed'),
        confirm = t('leave.discard'),
        hasUnsavedChanges,
      } = check.form
      return (
        (hasUnsavedChanges && !(await hasUnsavedChanges())) || confirmDialog({ title, message, confirm, danger: true })
      )
    },
    async bypass(action?: Action) {
      bypassCount += 1
      try {
        await action?.()
      } finally {
        // The router asks `LeaveGuard` only shortly after `navigate`. Skip the confirmation until then, because a saved
        // form may not have re-rendered yet.
        setTimeout(() => bypassCount--)
      }
    },
    async ask(action?: Action) {
      if (check.form.busy || (check.isActive() && !(await check.confirm()))) return false
      await check.bypass(action)
      return true
    },
  }
  return check
}

const checks = new Set<ReturnType<typeof createLeaveCheck>>()

/** The checks of all forms that have unsaved changes now. */
export const activeLeaveChecks = () => [...checks].filter((check) => check.isActive())

/** Asks the user about one form after the other. Forms with the same message are asked about only once. */
export async function askAboutEachForm(leaveChecks: ReturnType<typeof activeLeaveChecks>) {
  const byMessage = new Map(leaveChecks.map((check) => [check.form.busy || check.form.message, check]))
  for (const check of byMessage.values()) if (!(await check.confirm())) return false
  return true
}

let latestLeaveChecks: ReturnType<typeof activeLeaveChecks>

/**
 * Asks whether the changes in these forms may be discarded. Call this before an action that closes the forms from
 * outside. Waits for running saves first, because saved changes are not lost.
 */
export async function confirmDiscardingForms(leaveChecks: ReturnType<typeof activeLeaveChecks>) {
  latestLeaveChecks = leaveChecks
  await waitForRunningActions()
  // A save may have closed its form during the wait. If the user has clicked several links during the wait, only the
  // last one counts.
  return (
    latestLeaveChecks === leaveChecks &&
    askAboutEachForm(activeLeaveChecks().filter((check) => leaveChecks.includes(check)))
  )
}

/** Runs an action that closes all forms of a scope. If any of them has unsaved changes, asks the user first. */
export async function closeFormsAfterConfirmation(scope: Scope, action: Action) {
  const leaveChecks = activeLeaveChecks().filter((check) => check.scope === scope)
  if (leaveChecks.length === 0 || (await confirmDiscardingForms(leaveChecks)))
    await leaveChecks.reduce((run, check) => () => check.bypass(run), action)()
}

type LeaveCheck = {
  /**
   * Runs an action that closes the form, such as "Cancel". If there are unsaved changes, asks the user first. Resolves
   * to whether the action ran.
   */
  ask: (action?: Action) => Promise<boolean>
  /** Runs an action without asking the user, such as the navigation after a save. */
  bypass: (action: Action) => Promise<void>
  /** Call this after a save. A form that closes at once never re-renders with `changed` set to false. */
  markSaved: () => void
}

/**
 * A function that a form passes to its parent with `useImperativeHandle`. It runs an action that closes the form. If
 * there are unsaved changes, it asks the user first.
 */
export type ConfirmLeaving = (action: () => void) => unknown

/**
 * If the form has unsaved changes, asks the user to confirm before a link, the back button or a reload leaves the form.
 */
export function useLeaveCheck(form: Form): LeaveCheck {
  const scope = use(FormScope)
  const closesOnCompanyChange = use(ClosesOnCompanyChange) || form.closesOnCompanyChange
  const [check] = useState(() => createLeaveCheck(form, scope))
  // Use an insertion effect. React ends other effects while `<Activity>` hides the form, although the form still holds
  // the typed text.
  useInsertionEffect(() => {
    check.form = { ...form, closesOnCompanyChange }
  })
  useInsertionEffect(() => {
    const warn = (event: Event) => check.isActive() && event.preventDefault()
    checks.add(check)
    addEventListener('beforeunload', warn)
    return () => {
      checks.delete(check)
      removeEventListener('beforeunload', warn)
    }
  }, [check])
  return check
}
