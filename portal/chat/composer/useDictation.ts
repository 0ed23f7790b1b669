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
      getText: () => latest.current.getText(),
      setText: (text) => latest.current.setText(text),
      showProblem: (problem) => latest.current.showProblem(problem),
      setListening,
    }),
  )
  useEffect(() => dictation.stop, [dictation])
  return { ...dictation, listening }
}
