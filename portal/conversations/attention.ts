// The number on the taskbar icon: answers that were finished while the user was looking elsewhere.
import { desktopBridge } from '#core/desktopBridge.ts'

const MAX_PENDING = 99
let pending = 0

const isWindowInUse = () => !document.hidden && document.hasFocus()

async function showAttentionCount(count: number) {
  pending = count
  try {
    await desktopBridge()?.attention?.({ pending })
  } catch {
    // Ignore the error, since the number is not essential.
  }
}

export function resetAttentionCount() {
  if (pending) void showAttentionCount(0)
}

function resetIfWindowInUse() {
  if (isWindowInUse()) resetAttentionCount()
}

export function bumpAttention() {
  if (!desktopBridge()?.attention) return
  // Adding the same listener again does nothing.
  window.addEventListener('focus', resetIfWindowInUse)
  document.addEventListener('visibilitychange', resetIfWindowInUse)
  if (!isWindowInUse()) void showAttentionCount(Math.min(pending + 1, MAX_PENDING))
}
