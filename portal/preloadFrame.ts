// Runs while the entry script is still loading. If the visitor probably has a session, it starts the download of the
// frame's files, so that they load in parallel with the entry and not after it. The build writes their names into this
// script's tag (`scripts/build-start.ts`).
import { expectsSession } from '#core/sessionHint.ts'

const files = document.currentScript?.dataset.frame?.split(' ') ?? []

for (const href of expectsSession(location.pathname) ? files : []) {
  const kind = href.endsWith('.css') ? { rel: 'preload', as: 'style' } : { rel: 'modulepreload' }
  document.head.append(Object.assign(document.createElement('link'), { ...kind, href, crossOrigin: '' }))
}
