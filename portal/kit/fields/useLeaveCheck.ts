import { createContext, use, useInsertionEffect, useState } from 'react'
import { screenLanguage } from '#locale/language.ts'
import { kitTexts } from '#locale/texts/kit.ts'
import { textsIn } from '#locale/translate.ts'
import { actionsEnded } from '../actions/useAction.ts'
import { confirmDialog } from '../dialogs/confirmDialog.ts'

type Form = {
  /** It holds typed changes that are not saved. */
  changed: boolean
  /** It is being saved: `ask` refuses without a word, and whoever leaves by another way is told that this goes on. */
  busy?: boolean
  /** For what is still being saved: waits, and finds out whether anything is lost after all. */
  isLost?: () => Promise<boolean>
  /** The page's other views keep what was typed here: only leaving the page would lose it. */
  lastsOnPage?: boolean
  /** Choosing another company in the top bar closes it, although its place would stay: see `ClosesWithCompany`. */
  ofCompany?: boolean
  /** What would be lost; absent, it is what was typed. */
  message?: string
  /** Of the question; absent, it speaks of changes that are not saved. */
  title?: string
  /** The button that gives the changes up. */
  confirm?: string
}

type Step = () => unknown

/** The settings lie over a page, and a section's tab in one: leaving them drops their forms, and none of the page's. */
type Place = 'page' | 'tab' | 'settings'
export const FormPlace = createContext<Place>('page')

/** What stands here is drawn anew for another company, and its forms lose what was typed. */
export const ClosesWithCompany = createContext(false)

function createLeaveCheck(form: Form, place: Place) {
  let passes = 0
  const check = {
    form,
    place,
    guards: () => check.form.changed && !passes,
    saved() {
      check.form = { ...check.form, changed: false }
    },
    async question() {
      const t = textsIn(screenLanguage(), kitTexts)
      if (check.form.busy) {
        return confirmDialog({ title: t('leave.saving'), message: t('leave.goes_on'), confirm: t('leave.anyway') })
      }
      const { title = t('leave.title'), message = t('leave.typed'), confirm = t('leave.discard'), isLost } = check.form
      return (isLost && !(await isLost())) || confirmDialog({ title, message, confirm, danger: true })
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

/** Forms that would say the same are asked about once. */
export async function allAgree(asked: ReturnType<typeof guardingChecks>) {
  const byMessage = new Map(asked.map((check) => [check.form.busy || check.form.message, check]))
  for (const check of byMessage.values()) if (!(await check.question())) return false
  return true
}

let latestAsked: ReturnType<typeof guardingChecks>

/** For a step from outside the forms. What is being saved is not lost, and must not read as given up. */
export async function mayDrop(asked: ReturnType<typeof guardingChecks>) {
  latestAsked = asked
  await actionsEnded()
  // The save may have closed its form. Of several clicks during the wait, the last one counts.
  return latestAsked === asked && allAgree(guardingChecks().filter((check) => asked.includes(check)))
}

/** Takes a step that drops every form of a place: at once, unless one of them would lose something. That is asked once. */
export async function leaveForms(place: Place, step: Step) {
  const asked = guardingChecks().filter((check) => check.place === place)
  if (asked.length === 0 || (await mayDrop(asked))) await asked.reduce((take, check) => () => check.pass(take), step)()
}

type LeaveCheck = {
  /** Before a step of the screen's own that drops the form (cancel, another tab): takes it if the person agrees. */
  ask: (step?: Step) => Promise<boolean>
  /** Takes a step with no question, such as the navigation after a save. */
  pass: (step: Step) => Promise<void>
  /** After a save: a form that closes with it is drawn as unchanged only much later, or never. */
  saved: () => void
}

/**
 * What a form hands to the screen round it by `useImperativeHandle`: takes a step that drops the form, if its person gives
 * up what is typed there.
 */
export type LeaveForm = (step: () => void) => unknown

/** While the form is `changed`, links, the way back and a reload ask first. */
export function useLeaveCheck(form: Form): LeaveCheck {
  const place = use(FormPlace)
  const ofCompany = use(ClosesWithCompany) || form.ofCompany
  const [check] = useState(() => createLeaveCheck(form, place))
  // The other kinds of effect end when another view hides the form, which still holds what was typed.
  useInsertionEffect(() => {
    check.form = { ...form, ofCompany }
  })
  useInsertionEffect(() => {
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
