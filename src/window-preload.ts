import { contextBridge } from 'electron'
import { request, subscription } from './bridge-calls.ts'
import type { WindowBridge } from './bridge-contract.ts'

const bridge: WindowBridge = {
  state: () => request('window:state'),
  action: (action) => request('window:action', action),
  onState: subscription('window:changed'),
}

contextBridge.exposeInMainWorld('brivokWindow', Object.freeze(bridge))
