import { afterEach, describe, expect, test, vi } from 'vitest'
import { regionByCode, setRegionProvider } from '#locale/regions.ts'
import { currentMonthRange } from '../booksLabels.ts'
import { parseAmountToCents } from './entryAmounts.ts'
import { checkEntry, emptyEntryLine, toTypedEntry } from './typedEntry.ts'

afterEach(() => setRegionProvider())

describe.each(['AR', 'MX'])('amounts typed in %s', (region) => {
  const parseEntry = (typed: unknown) => {
    setRegionProvider(() => regionByCode(region))
    return parseAmountToCents(typed)
  }

  test.each([
    ['1234', 123_400],
    ['1234,56', 123_456],
    ['1234.56', 123_456],
    ['0,5', 50],
    ['1.234', 123_400],
    ['1.234.567,89', 123_456_789],
    ['1,234,567.89', 123_456_789],
    ['$ 1.500', 150_000],
    ['1 500,00', 150_000],
    ['$ 1 500', 150_000],
    ['1000000000000', 100_000_000_000_000],
    [12.5, 1250],
  ])('%s is %i cents', (typed, cents) => expect(parseEntry(typed)).toBe(cents))

  test.each<[unknown, string]>([
    ...['1,234', '1,234,567', '1.234,567', '1234,567', '1234.567', '+5', ',5', '12\t50', '12 50', 1.234].map(
      (typed): [unknown, string] => [typed, `No pude leer el importe «${typed}»`],
    ),
    ['0,00', 'mayor que cero'],
    ['-5', 'no son negativos'],
    ['1000000000000,01', 'demasiado grande'],
    ['99999999999999999999', 'demasiado grande'],
    [' $ ', 'Falta el importe'],
    [1e21, 'notación científica'],
    [Number.NaN, 'no es un número válido'],
  ])('%s is rejected', (typed, reason) => expect(() => parseEntry(typed)).toThrow(reason))
})

/** Checks an entry. Each line is written as `account|debit|credit|detail`. */
const check = (...typed: string[]) =>
  checkEntry({
    fecha: '2026-03-10',
    glosa: ' Venta ',
    lines: typed.map((text) => {
      const [cuentaId = '', debe = '', haber = '', glosa = ''] = text.split('|')
      return { ...emptyEntryLine(), cuentaId, debe, haber, glosa }
    }),
  })

test('only lines with an account and an amount are sent, each with either a debit or a credit', () => {
  const { problems, form } = check('caja|1.500|| Mostrador ', '', 'banco', 'ventas||1500,')
  expect(problems).toEqual([])
  expect(form).toEqual({
    fecha: '2026-03-10',
    glosa: 'Venta',
    lineas: [
      { cuenta: 'caja', debeCentavos: 150_000, glosa: 'Mostrador' },
      { cuenta: 'ventas', haberCentavos: 150_000 },
    ],
  })
})

test.each([
  [['caja|100'], [/al menos dos líneas/, /falta .*100.00 en el haber/]],
  [['caja|1', 'ventas||3'], [/falta .*2.00 en el debe/]],
  [['caja|1', 'ventas||1', '| '], [/Falta elegir la cuenta/]],
  [['caja|1', 'ventas||1', 'banco|1,234'], [/no se entiende/]],
  [['caja|1', 'ventas||1', 'banco|2|2'], [/no en los dos/]],
])('%j cannot be saved', (lines, problems) => {
  expect(check(...lines).problems).toEqual(problems.map((problem) => expect.stringMatching(problem)))
})

test('in the evening in Mexico, when it is already tomorrow in Argentina, new entries and default periods start from today', () => {
  vi.setSystemTime('2026-12-01T04:00:00Z')
  vi.spyOn(Date.prototype, 'getTimezoneOffset').mockReturnValue(360)
  expect(toTypedEntry().fecha).toBe('2026-11-30')
  expect(currentMonthRange().hasta).toBe('2026-11-30')
  vi.useRealTimers()
})
