// Runs while the entry is still on its way. Where the frame will be needed, its files travel and are compiled beside
// the entry and not after it. The build writes their names into this script's tag (`scripts/build-start.ts`).
import { expectsSession } from '#core/sessionHint.ts'

const files = document.currentScript?.dataset.frame?.split(' ') ?? []

for (const href of expectsSession(location.pathname) ? files : []) {
  const kind = href.endsWith('.css') ? { rel: 'preload', as: 'style' } : { rel: 'modulepreload' }
  document.head.append(Object.assign(document.createElement('link'), { ...kind, href, crossOrigin: '' }))
}
