import { zipSync } from 'fflate'
import { expect, test } from 'vitest'
import { convertToAttachments } from './convertToAttachments.ts'

test("a workbook that is too large to convert is reported in the user's language", async () => {
  const workbook = Buffer.from(zipSync({ 'sheet1.xml': new Uint8Array(1) }, { level: 0 }))
  // Let the ZIP directory claim an unpacked size of 1 GB.
  workbook.writeUInt32LE(2 ** 30, workbook.indexOf('PK\x01\x02') + 24)
  await expect(convertToAttachments(new File([workbook], 'ventas.xlsx'))).rejects.toThrow(
    /^“ventas.xlsx” es demasiado grande\.$/,
  )
})
