import { contextBridge } from 'electron'
import { createSubscription, invokeMain } from './bridge-calls.ts'
import type { WindowBridge } from './bridge-contract.ts'

const bridge: WindowBridge = {
  state: () => invokeMain('window:state'),
  action: (action) => invokeMain('window:action', action),
  onState: createSubscription('window:changed'),
}

contextBridge.exposeInMainWorld('brivokWindow', Object.freeze(bridge))
