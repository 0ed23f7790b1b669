/*
 * Checks what reaches the user's disk or clipboard from `CsvButton` and `RecordPanel`, in a real
 * browser page. The CSV tests click the shared `button` locator and compare the text of the blobs
 * that `recordSavedFiles` collects. The last test compares the text given to the clipboard.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import type { Query } from '#core/api/path.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { createPaging } from '../data/createPaging.ts'
import { useWorkspaceData } from '../data/useWorkspaceData.ts'
import { CsvButton } from './CsvButton.tsx'
import { RecordPanel } from './RecordPanel.tsx'

const button = page.getByRole('button', { name: 'Descargar CSV' })

/** Returns a function that resolves to the texts of all saved files. */
function recordSavedFiles() {
  // This spy still calls the real function and only records the blobs. The link's click is
  // replaced, so that the browser starts no download.
  const createUrl = vi.spyOn(URL, 'createObjectURL')
  const clickLink = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockReturnValue()
  onTestFinished(() => {
    createUrl.mockRestore()
    clickLink.mockRestore()
  })
  // The calls are read anew each time, so `expect.poll` also sees files that are saved after the
  // click.
  return () => Promise.all(createUrl.mock.calls.map(([file]) => (file as Blob).text()))
}

test('the CSV file of a list includes pages that were never loaded; if one fails, no file is saved', async () => {
  const files = recordSavedFiles()
  // Page 2 fails until this is set, so the same button is tested first with an incomplete list and
  // then with a complete one.
  let isServerUp = false
  async function fetch({ pagina }: Query) {
    if (pagina === 2 && !isServerUp) throw new Error('Sin respuesta.')
    return { filas: [`Centro, caja ${pagina}`], total_filas: 2, total_paginas: 2 }
  }
  function List() {
    const source = useWorkspaceData({
      name: 'jobs',
      fetch,
      query: {},
      initialQuery: {},
      paging: createPaging<string>(String),
    })
    const lines = async () => (await source.fetchAll()).map((row) => [row, 1.5])
    return <CsvButton file={async () => ({ name: 'cajas.csv', dialect: 'commaPoint', lines: await lines() })} />
  }
  await renderScreen(<List />)
  await button.click()
  await expect.element(page.getByRole('alert')).toHaveTextContent('Sin respuesta.')
  isServerUp = true
  await button.click()
  // One entry proves that the failed click saved nothing. The names are quoted because they
  // contain the comma that separates cells in this dialect.
  await expect.poll(files).toEqual(['"Centro, caja 1",1.5\n"Centro, caja 2",1.5'])
  expect(page.getByRole('alert').query()).toBeNull()
})

test('a record that is passed directly needs no request, and a double click saves its file only once', async () => {
  const files = recordSavedFiles()
  await renderScreen(
    <RecordPanel
      record={{ number: '0042', amount: 10.5 }}
      title={({ number }) => number}
      facts={({ number }) => [null, `Lote ${number}`, '']}
      copy={({ number }) => number}
      csv={({ number, amount }) => ({ name: 'cheque.csv', lines: [[number, amount]] })}
      actions={({ number }) => <input type="button" value={`Anular ${number}`} />}
    >
      {({ amount }) => amount}
    </RecordPanel>,
  )
  // The locator must match a single element, so the null and empty facts may not become list
  // items.
  await expect.element(page.getByRole('listitem')).toHaveTextContent('Lote 0042')
  await expect.element(page.getByRole('button', { name: 'Anular 0042' })).toBeVisible()
  await button.dblClick()
  await expect.poll(files).toEqual(['0042;10.5'])
})

test('a formula in a copied record, such as the concept of a received check, stays text in a spreadsheet', async () => {
  const write = vi.spyOn(navigator.clipboard, 'writeText').mockResolvedValue()
  onTestFinished(() => write.mockRestore())
  await renderScreen(
    <RecordPanel record={'Concepto: 7\n=A1'} title={() => 'Cheque'} copy={String}>
      {() => null}
    </RecordPanel>,
  )
  await page.getByRole('button', { name: 'Copiar' }).click()
  // Only the second line starts with "=", so only it gets the zero-width space. The line break
  // stays.
  expect(write).toHaveBeenCalledWith('Concepto: 7\n\u200B=A1')
})
