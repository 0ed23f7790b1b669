import {
  app,
  type BrowserWindow,
  type ContextMenuParams,
  clipboard,
  Menu,
  type MenuItemConstructorOptions,
  type WebContents,
} from 'electron'
import { CHROME_HEIGHT } from './window-appearance.ts'

type Entry = MenuItemConstructorOptions

const SEPARATOR: Entry = { type: 'separator' }

function createSpellingEntries(
  page: WebContents,
  { misspelledWord, dictionarySuggestions }: ContextMenuParams,
): Entry[] {
  if (!misspelledWord) return []
  const addToDictionary = () => void page.session.addWordToSpellCheckerDictionary(misspelledWord)
  return [
    ...dictionarySuggestions.map((word) => ({ label: word, click: () => page.replaceMisspelling(word) })),
    { label: 'Agregar al diccionario', click: addToDictionary },
  ]
}

function createLinkAndImageEntries(page: WebContents, { linkURL, hasImageContents, x, y }: ContextMenuParams): Entry[] {
  const entries: Entry[] = []
  // Leave out links to the portal, because its URLs do not work outside the program.
  if (/^https?:/.test(linkURL)) entries.push({ label: 'Copiar enlace', click: () => void clipboard.writeText(linkURL) })
  if (hasImageContents) entries.push({ label: 'Copiar imagen', click: () => page.copyImageAt(x, y) })
  return entries
}

function createEditingEntries({ isEditable, selectionText, editFlags }: ContextMenuParams): Entry[] {
  const copy: Entry = { label: 'Copiar', role: 'copy', enabled: editFlags.canCopy }
  if (!isEditable) return selectionText.trim() ? [copy] : []
  return [
    { label: 'Cortar', role: 'cut', enabled: editFlags.canCut },
    copy,
    { label: 'Pegar', role: 'paste', enabled: editFlags.canPaste },
    { label: 'Seleccionar todo', role: 'selectAll', enabled: editFlags.canSelectAll },
  ]
}

/** Adds a context menu. Electron has none by default, so users could not paste with the mouse. */
export function installContextMenu(window: BrowserWindow, page: WebContents) {
  page.on('context-menu', (_event, target) => {
    const { x, y, menuSourceType } = target
    const inspect: Entry = { label: 'Inspeccionar', click: () => page.inspectElement(x, y) }
    const groups = [
      createSpellingEntries(page, target),
      createLinkAndImageEntries(page, target),
      createEditingEntries(target),
      app.isPackaged ? [] : [inspect],
    ].filter((group) => group.length > 0)
    if (groups.length === 0) return
    const entries = groups.flatMap((group, index) => (index > 0 ? [SEPARATOR, ...group] : group))
    // `x` and `y` are relative to the page, which begins below the title bar.
    const position = { x: Math.round(x), y: Math.round(y) + CHROME_HEIGHT }
    Menu.buildFromTemplate(entries).popup({ window, ...position, sourceType: menuSourceType })
  })
}
