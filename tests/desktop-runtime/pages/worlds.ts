// These functions are sent to the page as text, so they can use nothing that is declared outside of them.

export type ToMain = { kind: 'invoke' | 'send'; id: number; channel: string; args: Array<{ value?: unknown }> }
export type ToPage =
  | { kind: 'message'; channel: string; args: Array<{ value?: unknown }> }
  | { kind: 'answer'; id: number; value?: unknown; error?: string }
  | { kind: 'drop'; paths: Record<string, string> }

/**
 * Connects the page with the bridge script. They run in separate worlds and share only the document, so they exchange
 * synchronous events. Values are copied. For a function or promise, the other side gets a substitute that calls back.
 */
export function connectIsolatedWorlds(own: string, other: string) {
  type Wire = { value?: unknown; fields?: Array<[string, Wire]>; call?: number; promise?: number; error?: string }
  type Callable = (...args: unknown[]) => unknown
  const functions: Callable[] = [(name, api) => Object.defineProperty(window, String(name), { value: api }) && null]
  const replies: Wire[] = []
  // Send text, because an object that Chromium cannot copy into the other world arrives as null.
  const post = (detail: object) => dispatchEvent(new CustomEvent(other, { detail: JSON.stringify(detail) }))

  function pack(value: unknown): Wire {
    if (typeof value === 'function') return { call: functions.push(value as Callable) - 1 }
    if (value instanceof Promise) return { promise: functions.push(value.then.bind(value) as Callable) - 1 }
    if (value instanceof Error) return { error: value.message }
    if (!value || Object.getPrototypeOf(value) !== Object.prototype) return { value }
    return { fields: Object.entries(value).map(([key, field]) => [key, pack(field)]) }
  }

  function unpack({ value, fields, call, promise, error }: Wire): unknown {
    if (call !== undefined) return (...args: unknown[]) => callOther(call, args)
    if (promise !== undefined) return new Promise((resolve, reject) => callOther(promise, [resolve, reject], true))
    if (error !== undefined) return new Error(error)
    return fields ? Object.fromEntries(fields.map(([key, field]) => [key, unpack(field)])) : value
  }

  function callOther(call: number, args: unknown[], quiet = false) {
    post({ call, args: args.map(pack), quiet })
    const reply = unpack(replies.pop() ?? {})
    if (reply instanceof Error) throw reply
    return reply
  }

  function freeze(api: unknown) {
    if (api && typeof api === 'object') Object.values(Object.freeze(api)).forEach(freeze)
    return api
  }

  addEventListener(own, (event) => {
    const { call, args, quiet, reply } = JSON.parse((event as CustomEvent).detail)
    if (reply) return void replies.push(reply)
    try {
      const given = args.map(unpack)
      const result = functions[call]?.(...(call === 0 ? given.map(freeze) : given))
      post({ reply: pack(quiet ? undefined : result) })
    } catch (error) {
      post({ reply: pack(error) })
    }
  })
  return { exposeInMainWorld: (name: string, api: unknown) => void callOther(0, [name, api]) }
}

/** Returns what a bridge script gets from `require('electron')`, and the function that receives messages for it. */
export function createRendererModule(
  contextBridge: ReturnType<typeof connectIsolatedWorlds>,
  toMain: (message: string) => void,
) {
  type Listener = (event: object, ...args: unknown[]) => void
  const listeners: Array<{ channel: string; listener: Listener }> = []
  const waiting = new Map<number, PromiseWithResolvers<unknown>>()
  let droppedPaths: Record<string, string> = {}
  let lastId = 0

  function post(kind: ToMain['kind'], channel: string, values: unknown[]) {
    toMain(JSON.stringify({ kind, id: ++lastId, channel, args: values.map((value) => ({ value })) }))
  }

  function removeListener(channel: string, listener: Listener) {
    const index = listeners.findIndex((known) => known.channel === channel && known.listener === listener)
    if (index >= 0) listeners.splice(index, 1)
  }

  const ipcRenderer = {
    send: (channel: string, ...args: unknown[]) => post('send', channel, args),
    invoke(channel: string, ...args: unknown[]) {
      const answer = Promise.withResolvers<unknown>()
      post('invoke', channel, args)
      waiting.set(lastId, answer)
      return answer.promise
    },
    on: (channel: string, listener: Listener) => void listeners.push({ channel, listener }),
    off: removeListener,
    removeListener,
  } satisfies Partial<Record<keyof Electron.IpcRenderer, unknown>>

  function receive(message: ToPage) {
    if (message.kind === 'drop') droppedPaths = message.paths
    else if (message.kind === 'message') {
      const args = message.args.map(({ value }) => value)
      for (const { listener } of listeners.filter(({ channel }) => channel === message.channel)) listener({}, ...args)
    } else if (message.error === undefined) waiting.get(message.id)?.resolve(message.value)
    else waiting.get(message.id)?.reject(new Error(message.error))
  }

  const webUtils = { getPathForFile: (file: File) => droppedPaths[file.name] ?? '' } satisfies Electron.WebUtils
  return { electron: { contextBridge, ipcRenderer, webUtils }, receive }
}
