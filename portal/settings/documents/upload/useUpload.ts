import { useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useIsMounted } from '#base/useIsMounted.ts'
import type { DocumentUploadResult } from '#core/api/documentRecords.ts'
import { refreshKeys } from '#core/cacheKeys.ts'
import { useLeaveCheck } from '#kit/fields/useLeaveCheck.ts'
import { documentTexts } from '#locale/texts/documents.ts'
import { useTexts } from '#locale/translate.ts'
import { FILES_PER_REQUEST, sendFiles, sortOut } from './sendFiles.ts'

export type Progress = { done: number; total: number }

/** An upload ends with its pane: nobody would see its failures, and the next request might be another company's. */
export function useUpload() {
  const t = useTexts(documentTexts)
  const cache = useQueryClient()
  const isMounted = useIsMounted()
  const [progress, setProgress] = useState<Progress>()
  const [results, setResults] = useState<DocumentUploadResult[]>([])
  useLeaveCheck({
    changed: Boolean(progress),
    title: t('doc.uploading_title'),
    message: t('doc.uploading_message'),
    confirm: t('doc.uploading_stop'),
  })

  async function upload(files: File[]) {
    if (progress) return
    const { accepted, refused } = sortOut(files)
    const total = accepted.length
    if (!total) {
      const isOther = (earlier: DocumentUploadResult) => !refused.some(({ archivo }) => archivo === earlier.archivo)
      return setResults([...refused, ...results.filter(isOther)])
    }
    setResults(refused)
    for (let done = 0; done < total && isMounted(); done += FILES_PER_REQUEST) {
      setProgress({ done, total })
      const answered = await sendFiles(accepted.slice(done, done + FILES_PER_REQUEST))
      setResults((earlier) => [...earlier, ...answered])
    }
    setProgress(undefined)
    await refreshKeys(cache, ['documents'])
  }

  return { progress, results, upload }
}
