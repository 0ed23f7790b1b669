import { STEP_LIMIT_MS } from '#tests/support/timeouts.ts'
import type { ElectronApi, Machine } from '../machine.ts'
import type { BrowserWindow } from './window.ts'

type Asked = {
  message: { options: Electron.MessageBoxOptions; answer: Electron.MessageBoxReturnValue }
  open: { options: Electron.OpenDialogOptions; answer: Electron.OpenDialogReturnValue }
  save: { options: Electron.SaveDialogOptions; answer: Electron.SaveDialogReturnValue }
}
type Question<Kind extends keyof Asked> = {
  kind: Kind
  options: Asked[Kind]['options']
  /** The window to which the dialog belongs. */
  owner?: BrowserWindow
  answer(answer: Asked[Kind]['answer']): void
}

const dismissed = ({ cancelId = 0 }: Electron.MessageBoxOptions) => ({ response: cancelId, checkboxChecked: false })

/** Keeps dialogs open until a test answers them or the program closes the message box. */
export function createQuestions() {
  const unseen: Question<keyof Asked>[] = []
  const syncAnswers: string[] = []
  let arrival = Promise.withResolvers<void>()

  function ask<Kind extends keyof Asked>(kind: Kind, options: Asked[Kind]['options'], owner?: BrowserWindow) {
    if ('buttons' in options && !options.noLink) throw new Error('Windows would draw these buttons as large links.')
    return new Promise<Asked[Kind]['answer']>((answer) => {
      const question = { kind, options, owner, answer } as Question<keyof Asked>
      unseen.push(question)
      if ('signal' in options) {
        options.signal?.addEventListener('abort', () => {
          if (unseen.includes(question)) unseen.splice(unseen.indexOf(question), 1)
          question.answer(dismissed(options))
        })
      }
      arrival.resolve()
      arrival = Promise.withResolvers()
    })
  }

  async function next<Kind extends keyof Asked>(kind: Kind) {
    const deadline = Promise.withResolvers<never>()
    const timer = setTimeout(() => deadline.reject(new Error(`The program opened no ${kind} dialog.`)), STEP_LIMIT_MS)
    while (!unseen.some((question) => question.kind === kind)) await Promise.race([arrival.promise, deadline.promise])
    clearTimeout(timer)
    const index = unseen.findIndex((question) => question.kind === kind)
    return unseen.splice(index, 1)[0] as unknown as Question<Kind>
  }

  /** A synchronous message box blocks the test too. So it takes the answer that was set before, or is dismissed. */
  function askSync(options: Electron.MessageBoxOptions, owner?: BrowserWindow) {
    void ask('message', options, owner)
    const pressed = options.buttons?.indexOf(syncAnswers.shift() ?? '') ?? -1
    return pressed < 0 ? (options.cancelId ?? 0) : pressed
  }

  const dialogs = {
    /** The answers to the next synchronous message boxes, as button labels. */
    syncAnswers,
    /** Open dialogs that the test has not handled yet. */
    unseen,
    async messageBox() {
      const { options, owner, answer } = await next('message')
      function press(label: string) {
        const response = (options.buttons ?? ['OK']).indexOf(label)
        if (response < 0) throw new Error(`"${options.message}" has no button "${label}".`)
        answer({ response, checkboxChecked: false })
      }
      const dismiss = () => answer(dismissed(options))
      return { ...options, owner, press, dismiss }
    },
    async open() {
      const { options, owner, answer } = await next('open')
      const choose = (...filePaths: string[]) => answer({ canceled: filePaths.length === 0, filePaths })
      return { ...options, owner, choose, cancel: () => choose() }
    },
    async save() {
      const { options, owner, answer } = await next('save')
      const choose = (filePath = options.defaultPath ?? '') => answer({ canceled: !filePath, filePath })
      return { ...options, owner, choose, cancel: () => choose('') }
    },
  }
  return { ask, askSync, dialogs }
}

export function createDialog(machine: Machine) {
  const { ask, askSync } = machine.questions

  /** Like on Windows, a dialog gets focus a moment later, until it closes or the user goes back to a window. */
  async function withFocus<Answer>(answered: Promise<Answer>) {
    const behind = machine.focused
    const appearing = setTimeout(() => behind === machine.focused && behind?.blur(), 100)
    const answer = await answered
    clearTimeout(appearing)
    if (!machine.focused && !behind?.isDestroyed()) behind?.focus()
    return answer
  }

  function show<Kind extends keyof Asked>(kind: Kind) {
    type Options = Asked[Kind]['options']
    return (first: Electron.BaseWindow | Options, second?: Options) =>
      withFocus(second ? ask(kind, second, first as unknown as BrowserWindow) : ask(kind, first as Options))
  }
  return {
    showMessageBox: show('message'),
    showMessageBoxSync: (
      first: Electron.BaseWindow | Electron.MessageBoxOptions,
      second?: Electron.MessageBoxOptions,
    ) => (second ? askSync(second, first as unknown as BrowserWindow) : askSync(first as Electron.MessageBoxOptions)),
    showOpenDialog: show('open'),
    showSaveDialog: show('save'),
    showErrorBox: (title, message) => void ask('message', { type: 'error', title, message }),
  } satisfies ElectronApi<Electron.Dialog>
}
