import { resumeActionAfter } from '#core/api/write.ts'

const MAX_CERTIFICATE_BYTES = 100_000
const MAX_KEY_BYTES = 20_000

export const CERTIFICATE_TYPES = '.crt,.pem,.cer'
export const KEY_TYPES = '.key,.pem'

export type CertificateFiles = { certificate?: File; key?: File }

/** Reads the files as texts for a single request. A file that was not chosen results in an empty text. */
export async function readCertificate({ certificate, key }: CertificateFiles, tooLargeMessage: string) {
  if ((certificate?.size ?? 0) > MAX_CERTIFICATE_BYTES || (key?.size ?? 0) > MAX_KEY_BYTES) {
    throw new Error(tooLargeMessage)
  }
  try {
    return await resumeActionAfter(async () => ({
      certificate: (await certificate?.text()) ?? '',
      privateKey: (await key?.text()) ?? '',
    }))
  } catch {
    throw new Error('No pudimos leer el archivo. Elegilo de nuevo.')
  }
}
