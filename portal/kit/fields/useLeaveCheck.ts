import { createContext, use, useInsertionEffect, useState } from 'react'
import { screenLanguage } from '#locale/language.ts'
import { kitTexts } from '#locale/texts/kit.ts'
import { textsIn } from '#locale/translate.ts'
import { waitForRunningActions } from '../actions/useAction.ts'
import { confirmDialog } from '../dialogs/confirmDialog.ts'

type Form = {
  changed: boolean
  /** The form is being saved. `ask` then does nothing, and any other way of leaving warns that saving continues. */
  busy?: boolean
  /** Waits for running saves, and resolves to whether there are still unsaved changes. If not, no dialog appears. */
  hasUnsavedChanges?: () => Promise<boolean>
  /** The text survives a switch to another view of the page, so only leaving the page needs a confirmation. */
  keptAcrossViews?: boolean
  /** The form closes when the user switches the company, even if the page stays. See `ClosesOnCompanyChange`. */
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
 * Where a form is. The settings open on top of a page, and a section has tabs inside a page: closing either of them
 * closes only its own forms, not those of the page.
 */
type Scope = 'page' | 'tab' | 'settings'
export const FormScope = createContext<Scope>('page')

/** True for components that remount when the user switches the company, so that their forms lose the typed text. */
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
        // The router calls its blocker shortly after `navigate`, when the saved form may not have re-rendered yet.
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

/** Asks about each form in turn, but only once for forms with the same message. */
export async function confirmEachForm(leaveChecks: ReturnType<typeof activeLeaveChecks>) {
  const byMessage = new Map(leaveChecks.map((check) => [check.form.busy || check.form.message, check]))
  for (const check of byMessage.values()) if (!(await check.confirm())) return false
  return true
}

let latestLeaveChecks: ReturnType<typeof activeLeaveChecks>

/** For an action outside of the forms that would close them. Waits for running saves first: their changes are safe. */
export async function confirmDiscard(leaveChecks: ReturnType<typeof activeLeaveChecks>) {
  latestLeaveChecks = leaveChecks
  await waitForRunningActions()
  // The save may have closed its form. If the user clicked several links during the wait, only the last one counts.
  return (
    latestLeaveChecks === leaveChecks &&
    confirmEachForm(activeLeaveChecks().filter((check) => leaveChecks.includes(check)))
  )
}

/** Runs an action that closes all forms of a scope. Asks first if any of them has unsaved changes. */
export async function leaveForms(scope: Scope, action: Action) {
  const leaveChecks = activeLeaveChecks().filter((check) => check.scope === scope)
  if (leaveChecks.length === 0 || (await confirmDiscard(leaveChecks)))
    await leaveChecks.reduce((run, check) => () => check.bypass(run), action)()
}

type LeaveCheck = {
  /**
   * Runs an action that closes the form, such as "Cancel", unless the user wants to keep the changes. Resolves to
   * whether it ran.
   */
  ask: (action?: Action) => Promise<boolean>
  /** Runs an action without asking, such as the navigation after a save. */
  bypass: (action: Action) => Promise<void>
  /** Call this after a save. A form that closes on saving may never re-render with `changed` set to false. */
  markSaved: () => void
}

/**
 * What a form exposes to its parent with `useImperativeHandle`: runs an action that closes the form, unless the user
 * wants to keep the changes.
 */
export type LeaveForm = (action: () => void) => unknown

/** While the form is `changed`, the user has to confirm before a link, the back button or a reload leaves it. */
export function useLeaveCheck(form: Form): LeaveCheck {
  const scope = use(FormScope)
  const closesOnCompanyChange = use(ClosesOnCompanyChange) || form.closesOnCompanyChange
  const [check] = useState(() => createLeaveCheck(form, scope))
  // An insertion effect also stays active while `<Activity>` hides the form, which still holds the typed text.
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
