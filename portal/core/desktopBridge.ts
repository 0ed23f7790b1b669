// The interface between the portal and the desktop program. The main process imports these types too.

export type DesktopFile = { name: string; base64: string }

export type LaunchRequest = { type: 'new-chat' | 'attach' | 'files'; files?: DesktopFile[]; failed?: boolean }

export type UpdateState = {
  phase: 'idle' | 'checking' | 'downloading' | 'ready' | 'installing' | 'error'
  progress: number
  notice: null | 'checking' | 'downloading' | 'ready' | 'current' | 'error' | 'installing'
  afterUpdate: boolean
}

export type ComputerState = {
  habilitada: boolean
  ocupada: boolean
  archivos: Array<{ id: string; nombre: string }>
  dominios: string[]
  error: string | null
}

type Subscribe<Payload extends unknown[]> = (callback: (...payload: Payload) => void) => () => void

export type DesktopBridge = {
  appearance(mode: 'light' | 'dark'): Promise<void>
  attention(options?: { pending: number }): Promise<void>
  pickFiles(): Promise<DesktopFile[]>
  readDroppedFolders(): Promise<DesktopFile[]>
  version(): Promise<string>
  /**
   * Clears the local storage and deletes the cookies of other sites. Unlike `localStorage.clear()`, this erases the texts
   * from the disk.
   */
  forgetUser(): Promise<void>
  connectMarketplace(): Promise<void>
  connectInvoiceMail(): Promise<void>
  connectFigma(): Promise<void>
  signIn(): Promise<void>
  cancelSignIn(): Promise<void>
  /** Calls the listener with the short code that the browser's sign-in page also shows. */
  subscribeSignInCode: Subscribe<[code: string]>
  launch: { take(): Promise<LaunchRequest | null>; subscribe: Subscribe<[]> }
  computer: {
    state(): Promise<ComputerState>
    enable(options: { dominios: string[] }): Promise<ComputerState>
    disable(): Promise<void>
    subscribe: Subscribe<[ComputerState]>
  }
  updates: {
    state(): Promise<UpdateState>
    check(): Promise<void>
    install(): Promise<void>
    dismiss(): Promise<void>
    acknowledge(): Promise<void>
    subscribe: Subscribe<[UpdateState]>
  }
}

type MobileBridge = { openAuth(url: string): Promise<void> }

const shell = globalThis as { brivokDesktop?: Partial<DesktopBridge>; brivokMobile?: MobileBridge }

/** The functions of the desktop program. Undefined in a browser; an older program may lack some of them. */
export const desktopBridge = () => shell.brivokDesktop
export const mobileBridge = () => shell.brivokMobile
