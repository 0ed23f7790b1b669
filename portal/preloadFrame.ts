// Runs while the entry script is still loading. For visitors who probably have a session, starts to download the
// frame's files at the same time. The build lists these files in the script's `data-frame` attribute
// (`scripts/build-start.ts`).
import { isSignedInPageLikely } from '#core/sessionHint.ts'

const files = document.currentScript?.dataset.frame?.split(' ') ?? []

for (const href of isSignedInPageLikely(location.pathname) ? files : []) {
  const kind = href.endsWith('.css') ? { rel: 'preload', as: 'style' } : { rel: 'modulepreload' }
  document.head.append(Object.assign(document.createElement('link'), { ...kind, href, crossOrigin: '' }))
}
