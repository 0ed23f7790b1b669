import { useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { capitalize } from '#base/text.ts'
import { useIsMounted } from '#base/useIsMounted.ts'
import { isSwitchingCompany, trackCompany } from '#core/api/companySwitch.ts'
import type { DocumentUploadResult } from '#core/api/documentRecords.ts'
import { refetchAfterWrite } from '#core/cacheKeys.ts'
import { getChosenCompany, meQuery } from '#core/session.ts'
import { createBackgroundErrorReporter } from '#kit/actions/backgroundErrors.ts'
import { useLeaveCheck } from '#kit/fields/useLeaveCheck.ts'
import { documentTexts } from '#locale/texts/documents.ts'
import { useTexts } from '#locale/translate.ts'
import { FILES_PER_REQUEST, sendFiles, separateAcceptedFiles } from './sendFiles.ts'

export type Progress = { done: number; total: number }

/**
 * Uploads files in batches. Stops if the pane closes, because only the pane shows the errors, or if the company
 * changes, because the next files might go to the wrong company.
 */
export function useDocumentUpload() {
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
    const { accepted, rejected } = separateAcceptedFiles(files)
    const total = accepted.length
    if (!total) {
      const isOther = (earlier: DocumentUploadResult) => !rejected.some(({ archivo }) => archivo === earlier.archivo)
      return setResults([...rejected, ...results.filter(isOther)])
    }
    setResults(rejected)
    const company = capitalize(getChosenCompany()?.nombre ?? cache.getQueryData(meQuery.queryKey)?.org)
    const reportBackgroundError = createBackgroundErrorReporter()
    const isSameCompany = trackCompany()
    const hasCompanyChanged = () => isSwitchingCompany.get() || !isSameCompany()
    const failed = new Set<string>()
    let done = 0
    for (; done < total && isMounted() && !hasCompanyChanged(); done += FILES_PER_REQUEST) {
      setProgress({ done, total })
      const batchResults = await sendFiles(accepted.slice(done, done + FILES_PER_REQUEST))
      setResults((earlier) => [...earlier, ...batchResults])
      for (const { archivo, error } of batchResults) if (error) failed.add(archivo)
    }
    // If the company was switched, the pane with the results may be closed. So let the frame show how many files were
    // not uploaded.
    const notUploaded = accepted.filter(({ name }, index) => index >= done || failed.has(name))
    const file = notUploaded[0]?.name
    if (file && hasCompanyChanged())
      reportBackgroundError(t('doc.uploading_moved', { company, n: notUploaded.length, total, file }))
    setProgress(undefined)
    await refetchAfterWrite(cache, ['documents'])
  }

  return { progress, results, upload }
}
