import { applyTheme } from '#core/theme/applyTheme.ts'
import type { WindowBridge, WindowChromeState } from '../src/bridge-contract.ts'
import type { WindowAction } from '../src/window-policy.ts'

declare const brivokWindow: WindowBridge

function showState(state: Omit<WindowChromeState, 'maximized'>) {
  const { theme, focused, loading, canGoBack, canGoForward, site } = state
  applyTheme(theme === 'dark' ? 'dark' : 'brivok', false)
  document.querySelector('header')?.setAttribute('data-focused', String(focused))
  document.getElementById('back')?.toggleAttribute('disabled', !canGoBack)
  document.getElementById('forward')?.toggleAttribute('disabled', !canGoForward)
  document.getElementById('opening')?.toggleAttribute('hidden', !loading)
  document.getElementById('site')?.replaceChildren(site)
}

showState({ theme: 'light', focused: true, loading: true, canGoBack: false, canGoForward: false, site: '' })

// Requests fail only while the window is closing.
const ignoreError = () => {}

for (const button of document.querySelectorAll('button')) {
  button.addEventListener('click', () => brivokWindow.action(button.id as WindowAction).catch(ignoreError))
}
const unsubscribe = brivokWindow.onState(showState)
addEventListener('pagehide', () => unsubscribe())
brivokWindow.state().then(showState, ignoreError)
