import { Dirent, symlinkSync } from 'node:fs'
import { realpath } from 'node:fs/promises'
import { expect, test, vi } from 'vitest'
import { MIB, readSelectedFiles } from './files.ts'
import { createDropGrants, readFolders } from './folders.ts'
import { scratchFolder } from './scratch-folder.fixture.ts'

vi.mock('node:fs/promises', { spy: true })

const numbered = (folder: string, count: number, extension = 'txt', size = 1) =>
  Object.fromEntries(Array.from({ length: count }, (_, index) => [`${folder}/${index}.${extension}`, size]))

test('chosen files are returned complete and in order, and workbooks may be larger', async () => {
  const at = scratchFolder({ 'b.CSV': 'año', 'a.xlsx': 35 * MIB })
  const [csv, sheet] = await readSelectedFiles([at('b.CSV'), at('a.xlsx')])
  expect(csv).toEqual({ name: 'b.CSV', base64: 'YcOxbw==' })
  expect(Buffer.byteLength(sheet?.base64 ?? '', 'base64')).toBe(35 * MIB)
})

test.each([
  [['big.docx'], 'máximo de 20 MB'],
  [['ok.txt', 'big.pdf'], 'máximo de 30 MB'],
  [['run.exe'], 'Este formato'],
  [['.txt'], 'Este formato'],
  [['ok.txt', 'ok.txt', 'ok.txt'], 'pesan demasiado'],
  [Array<string>(201).fill('ok.txt'), 'Elegiste 201'],
])('one invalid file makes the whole selection fail (%#)', async (names, failure) => {
  const at = scratchFolder({ 'ok.txt': 4, 'big.docx': 20 * MIB + 1, 'big.pdf': 30 * MIB + 1, 'run.exe': 1, '.txt': 1 })
  await expect(
    readSelectedFiles(
      names.map((name) => at(name)),
      10,
    ),
  ).rejects.toThrow(failure)
})

test('a dropped folder returns its documents in Spanish order, except hidden, linked, huge or deeply nested ones', async () => {
  const taken = ['1/2/3/4/5/6/7/8/deep.txt', 'nube.csv', 'ñandú.csv', 'Oca.csv']
  const left = [
    '1/2/3/4/5/6/7/8/9/deeper.txt',
    '.git/a.txt',
    '~$open.docx',
    '$RECYCLE.BIN/a.txt',
    'node_modules/a.md',
    'a.exe',
  ]
  const at = scratchFolder({
    ...Object.fromEntries([...taken, ...left].map((name) => [`drop/${name}`, 'x'])),
    'drop/huge.xlsx': 45 * MIB,
    'private/secret.txt': 'x',
  })
  symlinkSync(at('private'), at('drop/shortcut'), 'junction')
  expect((await readFolders([at('drop')])).map(({ name }) => name)).toEqual([
    'deep.txt',
    'nube.csv',
    'ñandú.csv',
    'Oca.csv',
  ])
  await expect(readFolders([at('drop/shortcut')])).rejects.toThrow('No es una carpeta.')
})

test('a OneDrive folder can be read, although Windows lists everything in it as links', async () => {
  const at = scratchFolder({ 'mayo/banco/extracto.csv': 1 })
  vi.spyOn(Dirent.prototype, 'isSymbolicLink').mockReturnValue(true)
  for (const kind of ['isFile', 'isDirectory'] as const) vi.spyOn(Dirent.prototype, kind).mockReturnValue(false)
  expect(await readFolders([at('mayo')])).toMatchObject([{ name: 'extracto.csv' }])
})

test('a subfolder is read if Windows cannot find real paths on its drive, and skipped if it is another disk', async () => {
  const at = scratchFolder({ 'mayo/banco/extracto.csv': 1 })
  vi.mocked(realpath).mockRejectedValueOnce(new Error('EISDIR: illegal operation on a directory'))
  expect(await readFolders([at('mayo')])).toMatchObject([{ name: 'extracto.csv' }])
  vi.mocked(realpath).mockResolvedValueOnce(at('mayo')).mockResolvedValueOnce(at('otro disco'))
  expect(await readFolders([at('mayo')])).toEqual([])
})

test("files with the same name get their folder's name in front", async () => {
  const at = scratchFolder({ 'A/report.pdf': 1, 'B/REPORT.PDF': 1, 'C/B/report.pdf': 1 })
  const files = await readFolders([at('A'), at('B'), at('C')])
  expect(files.map(({ name }) => name)).toEqual(['report.pdf', 'B - REPORT.PDF', 'B (2) - report.pdf'])
})

test('a drop may contain 200 files and 300 MiB, and the error names the exceeded limit', async () => {
  const at = scratchFolder({
    ...numbered('both/full', 200),
    ...numbered('both/one', 1),
    ...numbered('heavy', 8, 'xlsx', 40 * MIB),
  })
  expect(await readFolders([at('both/full')])).toHaveLength(200)
  await expect(readFolders([at('both')])).rejects.toThrow('La carpeta tiene más.')
  await expect(readFolders([at('both/full'), at('both/one')])).rejects.toThrow('Las carpetas tienen más.')
  await expect(readFolders([at('heavy')])).rejects.toThrow('Las carpetas pesan demasiado')
})

test('a page can read its dropped folders once, within a minute, until the next drop', () => {
  let now = 0
  const drops = createDropGrants(() => now)
  drops.grant(1, ['/a', 'relative', '/b\0', 7])
  drops.grant(1, 'not a list')
  expect([drops.take(2), drops.take(1), drops.take(1)]).toEqual([[], ['/a'], []])

  drops.grant(1, ['/a'])
  drops.grant(1, [])
  drops.grant(2, Array(21).fill('/a'))
  drops.grant(3, ['/a'])
  now = 60_000
  expect([drops.take(1).length, drops.take(2).length]).toEqual([0, 20])
  now += 1
  expect(drops.take(3)).toEqual([])
})
