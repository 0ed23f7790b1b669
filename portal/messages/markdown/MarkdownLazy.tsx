import { type ComponentType, useEffect } from 'react'
import { createStore, useStore } from '#base/store.ts'
import { preloadAnswerCode } from '../preloadAnswerCode.ts'
import type { MarkdownProps } from './Markdown.tsx'

const loadedRenderer = createStore<ComponentType<MarkdownProps> | undefined>(undefined)

/**
 * Loads the Markdown renderer. If loading fails, the texts stay unformatted, and the next text that is mounted tries
 * again.
 */
function loadMarkdownRenderer() {
  if (loadedRenderer.get()) return
  import('./Markdown.tsx').then(
    ({ Markdown }) => loadedRenderer.set(Markdown),
    () => {},
  )
}

preloadAnswerCode(loadMarkdownRenderer)

export function MarkdownLazy(props: MarkdownProps) {
  const Markdown = useStore(loadedRenderer)
  useEffect(loadMarkdownRenderer, [])
  if (Markdown) return <Markdown {...props} />
  return <p className="wrap-break-word max-w-[76ch] whitespace-pre-wrap text-reading">{props.text}</p>
}
