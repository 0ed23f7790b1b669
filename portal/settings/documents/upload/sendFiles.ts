import { readAsBase64 } from '#base/readAsBase64.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { delayCompanySwitch, trackCompany } from '#core/api/companySwitch.ts'
import type { DocumentUploadFile, DocumentUploadResult } from '#core/api/documentRecords.ts'
import { commonErrorText, errorMessage } from '#core/api/errors.ts'
import { runUserAction } from '#core/api/write.ts'
import { attachmentKind, attachmentLimit } from '#core/chat/attachments.ts'
import { getLanguage } from '#locale/language.ts'
import { decodeTextFile } from '#locale/parseCsv.ts'
import { documentTexts } from '#locale/texts/documents.ts'
import { textsIn } from '#locale/translate.ts'

export const FILES_PER_REQUEST = 5

const getTexts = () => textsIn(getLanguage(), documentTexts)
const isPdf = ({ name }: File) => attachmentKind(name) === 'pdf'
const createFailedResult = ({ name }: { name: string }, error: string): DocumentUploadResult => ({
  archivo: name,
  error,
})

/** Returns the `data` of an uploaded PDF: its bytes in Base64. */
export const pdfUploadData = (file: File) => readAsBase64(file)

function findRejectionReason(file: File) {
  const limit = attachmentLimit(file.name)
  if (!isPdf(file) && !/\.xml$/i.test(file.name)) return getTexts()('doc.wrong_kind')
  return file.size > limit ? getTexts()('doc.too_large', { limit: limit / 2 ** 20 }) : undefined
}

/**
 * Separates the files that can be uploaded from those that cannot. Returns a result with the reason for each rejected
 * file.
 */
export function separateAcceptedFiles(files: File[]) {
  const accepted: File[] = []
  const rejected: DocumentUploadResult[] = []
  for (const file of files) {
    const reason = findRejectionReason(file)
    if (reason) rejected.push(createFailedResult(file, reason))
    else accepted.push(file)
  }
  return { accepted, rejected }
}

async function readFileForUpload(file: File): Promise<DocumentUploadFile> {
  const { name } = file
  if (isPdf(file)) return { name, data: await pdfUploadData(file) }
  return { name, text: await decodeTextFile(file) }
}

async function uploadBatch(files: DocumentUploadFile[], isStillSameCompany: () => boolean) {
  try {
    if (!isStillSameCompany()) throw new Error(commonErrorText('c.otra_empresa'))
    const { resultados } = await runUserAction(() => apiClient.uploadDocuments(files))
    // The company was switched during the request, so the files may be in either company.
    if (!isStillSameCompany()) throw new Error(getTexts()('doc.in_either'))
    return resultados
  } catch (error) {
    return files.map((file) => createFailedResult(file, errorMessage(error)))
  }
}

/** Uploads the files in one request. Never throws: a file that fails has the error in its result. */
export async function sendFiles(files: File[]): Promise<DocumentUploadResult[]> {
  // Reading may take minutes if the files are on a cloud drive, and the user may switch the company during that time.
  const isSameCompany = trackCompany()
  const reading = files.map((file) =>
    readFileForUpload(file).catch(() => createFailedResult(file, getTexts()('doc.unreadable'))),
  )
  const prepared = await delayCompanySwitch(Promise.all(reading))
  const ready = prepared.filter((file) => 'name' in file)
  return [
    ...prepared.filter((file) => 'archivo' in file),
    ...(ready.length ? await uploadBatch(ready, isSameCompany) : []),
  ]
}
