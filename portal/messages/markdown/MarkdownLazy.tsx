import { type ComponentType, useEffect } from 'react'
import { createStore, useStore } from '#base/store.ts'
import { preloadAnswerCode } from '../preloadAnswerCode.ts'
import type { MarkdownProps } from './Markdown.tsx'

const loadedRenderer = createStore<ComponentType<MarkdownProps> | undefined>(undefined)

/** Loads the Markdown renderer. If that fails, the plain text stays, and the next text that mounts tries again. */
function loadRenderer() {
  if (loadedRenderer.get()) return
  import('./Markdown.tsx').then(
    ({ Markdown }) => loadedRenderer.set(Markdown),
    () => {},
  )
}

preloadAnswerCode(loadRenderer)

export function MarkdownLazy(props: MarkdownProps) {
  const Markdown = useStore(loadedRenderer)
  useEffect(loadRenderer, [])
  if (Markdown) return <Markdown {...props} />
  return <p className="wrap-break-word max-w-[76ch] whitespace-pre-wrap text-reading">{props.text}</p>
}
