import { contextBridge } from 'electron'
import { callMainProcess, createChannelSubscriber } from './bridge-calls.ts'
import type { WindowBridge } from './bridge-contract.ts'

const bridge: WindowBridge = {
  state: () => callMainProcess('window:state'),
  action: (action) => callMainProcess('window:action', action),
  onState: createChannelSubscriber('window:changed'),
}

contextBridge.exposeInMainWorld('brivokWindow', Object.freeze(bridge))
