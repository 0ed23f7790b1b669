import { useLayoutEffect, useState } from 'react'
import { confirmDialog } from '../dialogs/confirmDialog.ts'

type Form = {
  /** It holds typed changes that are not saved. */
  changed: boolean
  /** It is being saved: `ask` refuses without a word. */
  busy?: boolean
  title: string
  message: string
  /** The button that gives the changes up. */
  confirm: string
}

type Step = () => unknown

function createLeaveCheck(form: Form) {
  let passes = 0
  const check = {
    form,
    guards: () => check.form.changed && !passes,
    question() {
      const { title, message, confirm } = check.form
      return confirmDialog({ title, message, confirm, danger: true })
    },
    async pass(step?: Step) {
      passes += 1
      try {
        await step?.()
      } finally {
        // The router looks at its guard a moment after `navigate`, and before the form is drawn as unchanged.
        setTimeout(() => passes--)
      }
    },
    async ask(step?: Step) {
      if (check.form.busy || (check.guards() && !(await check.question()))) return false
      await check.pass(step)
      return true
    },
  }
  return check
}

const checks = new Set<ReturnType<typeof createLeaveCheck>>()

/** The checks of the forms on screen that would lose something now. */
export const guardingChecks = () => [...checks].filter((check) => check.guards())

type LeaveCheck = {
  /** Before a step of the screen's own that drops the form (cancel, another tab): takes it if the person agrees. */
  ask: (step?: Step) => Promise<boolean>
  /** Takes a step with no question, such as the navigation after a save. */
  pass: (step: Step) => Promise<void>
}

/** While the form is `changed`, links, the way back and a reload ask first. */
export function useLeaveCheck(form: Form): LeaveCheck {
  const [check] = useState(() => createLeaveCheck(form))
  useLayoutEffect(() => {
    check.form = form
  })
  useLayoutEffect(() => {
    const warn = (event: Event) => check.guards() && event.preventDefault()
    checks.add(check)
    addEventListener('beforeunload', warn)
    return () => {
      checks.delete(check)
      removeEventListener('beforeunload', warn)
    }
  }, [check])
  return check
}
