import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import { browserSpeech } from './browserSpeech.ts'
import { createDictation, type DictationHost } from './dictation.ts'

export function useDictation(host: Omit<DictationHost, 'setListening'>) {
  const [listening, setListening] = useState(false)
  const latest = useRef(host)
  useLayoutEffect(() => {
    latest.current = host
  })
  const [dictation] = useState(() =>
    createDictation(browserSpeech, {
      text: () => latest.current.text(),
      write: (text) => latest.current.write(text),
      report: (problem) => latest.current.report(problem),
      setListening,
    }),
  )
  useEffect(() => dictation.stop, [dictation])
  return { ...dictation, listening }
}
