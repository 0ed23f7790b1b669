// The number on the taskbar icon: answers that were finished while the user was looking elsewhere.
import { desktopBridge } from '#core/desktopBridge.ts'

const MAX_PENDING = 99
let pending = 0

const isWindowInUse = () => !document.hidden && document.hasFocus()

async function showTaskbarCount(count: number) {
  pending = count
  try {
    await desktopBridge()?.attention?.({ pending })
  } catch {
    // Ignore the error, since the number is not essential.
  }
}

export function resetTaskbarCount() {
  if (pending) void showTaskbarCount(0)
}

function resetCountIfWindowInUse() {
  if (isWindowInUse()) resetTaskbarCount()
}

export function bumpAttention() {
  if (!desktopBridge()?.attention) return
  // Adding the same listener a second time has no effect, so this function can be called for each answer.
  window.addEventListener('focus', resetCountIfWindowInUse)
  document.addEventListener('visibilitychange', resetCountIfWindowInUse)
  if (!isWindowInUse()) void showTaskbarCount(Math.min(pending + 1, MAX_PENDING))
}
