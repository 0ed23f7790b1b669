import { app, BrowserWindow, dialog, Menu, type MenuItemConstructorOptions, shell } from 'electron'
import { ARG_AT_LOGIN } from './launch.ts'
import { PRODUCT_NAME } from './policy.ts'
import { portalContents } from './window.ts'
import { zoom } from './zoom.ts'

type Actions = {
  goHome(): void
  /** Absent if the program does not update itself. */
  checkForUpdates?(): void
}

const LOGIN_ITEM = { args: [ARG_AT_LOGIN] }

/**
 * Returns the page of the focused window. Electron's own menu entries would zoom the title bar if the title bar has the
 * focus.
 */
const getFocusedPage = () => portalContents(BrowserWindow.getFocusedWindow())

/** Prints the page, as the portal's own buttons do. Fails silently if the page is closed during the print dialog. */
function printPage() {
  getFocusedPage()
    ?.executeJavaScript('print()')
    .catch(() => {})
}

function showAbout() {
  void dialog.showMessageBox({
    title: PRODUCT_NAME,
    message: 'BRIVOK AI para Windows',
    detail: `Versión ${app.getVersion()} · Gallimantra\nTu espacio de trabajo, en tu PC.`,
  })
}

function createProgramEntries({ goHome, checkForUpdates }: Actions): MenuItemConstructorOptions[] {
  return [
    { label: 'Ir al inicio', accelerator: 'CmdOrCtrl+Home', click: goHome },
    { label: 'Abrir carpeta de descargas', click: () => void shell.openPath(app.getPath('downloads')) },
    {
      label: 'Abrir al iniciar Windows',
      type: 'checkbox',
      enabled: app.isPackaged,
      checked: app.isPackaged && app.getLoginItemSettings(LOGIN_ITEM).openAtLogin,
      click: ({ checked }) => app.setLoginItemSettings({ ...LOGIN_ITEM, openAtLogin: checked }),
    },
    { type: 'separator' },
    { label: 'Buscar actualizaciones', enabled: Boolean(checkForUpdates), click: checkForUpdates },
    { label: 'Acerca de BRIVOK AI', click: showAbout },
    { label: 'Salir', role: 'quit' },
  ]
}

const EDIT_ENTRIES: MenuItemConstructorOptions[] = [
  { label: 'Deshacer', role: 'undo' },
  { label: 'Rehacer', role: 'redo' },
  { type: 'separator' },
  { label: 'Cortar', role: 'cut' },
  { label: 'Copiar', role: 'copy' },
  { label: 'Pegar', role: 'paste' },
  { label: 'Seleccionar todo', role: 'selectAll' },
]

const zoomIn = { label: 'Acercar', click: () => zoom(getFocusedPage(), 1) }
const zoomOut = { label: 'Alejar', click: () => zoom(getFocusedPage(), -1) }

const VIEW_ENTRIES: MenuItemConstructorOptions[] = [
  { label: 'Tamaño original', accelerator: 'CmdOrCtrl+0', click: () => zoom(getFocusedPage(), 0) },
  { ...zoomIn, accelerator: 'CmdOrCtrl+Plus' },
  { ...zoomOut, accelerator: 'CmdOrCtrl+-' },
  // In Electron, `Plus` means Shift and a key, as on a US keyboard. The plus key of a Spanish keyboard is called `=`.
  { ...zoomIn, accelerator: 'CmdOrCtrl+=', visible: false },
  { ...zoomIn, accelerator: 'CmdOrCtrl+numadd', visible: false },
  { ...zoomOut, accelerator: 'CmdOrCtrl+numsub', visible: false },
  { label: 'Pantalla completa', role: 'togglefullscreen' },
  { label: 'Imprimir', accelerator: 'CmdOrCtrl+P', visible: false, click: printPage },
]

export function installMenu(actions: Actions) {
  const menus = [
    { label: PRODUCT_NAME, submenu: createProgramEntries(actions) },
    { label: 'Editar', submenu: EDIT_ENTRIES },
    { label: 'Ver', submenu: VIEW_ENTRIES },
  ]
  Menu.setApplicationMenu(Menu.buildFromTemplate(menus))
}
