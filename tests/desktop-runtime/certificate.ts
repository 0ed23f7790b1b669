import { generate } from 'selfsigned'

let made: ReturnType<typeof generate> | undefined

/** The pages accept any certificate, so this one serves for every host. */
export async function testCertificate() {
  made ??= generate([{ name: 'commonName', value: 'stand-in' }], { keyType: 'ec', algorithm: 'sha256' })
  const { private: key, cert } = await made
  return { key, cert }
}
