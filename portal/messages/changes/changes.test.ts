import { expect, test } from 'vitest'
import { formatCents } from '#locale/formatNumbers.ts'
import { changesHeading, changesWorkspaceLink } from './changesHeading.ts'
import { parseChangeSummary } from './parseChangeSummary.ts'

const change = (titulo: string, hecho = true) => ({ titulo, resumen: '', hecho })
const totals = { totalCents: 150_000 }

test.each([
  ['Hecho.\r\nSe creó.\nCliente: Sur\nOtra frase', {}, { primary: 'Se creó.', meta: ['Cliente: Sur'] }],
  ['Registramos tu solicitud\nDomicilio: Mitre 1', {}, { primary: 'Crear', amount: '', meta: [] }],
  [
    'Fecha: 1/2\nfecha: 3/4\nDate: 1/2\nVencimiento: 5/6\nname: A\nreference: B\nMedio: C',
    {},
    { primary: 'A', meta: ['1/2', 'Vto. 5/6', 'Referencia: B'] },
  ],
  [
    `Cliente: Las Dalias\nDomicilio: Mitre 1, CBU 5\nEmail: a\nTel: 1\nNota: b\nWeb: c\nAlias: d\nObservaciones: Pagar en x.test/7\no a ${'8'.repeat(22)}`,
    {},
    {
      primary: 'Las Dalias',
      paymentDetails: [
        'Domicilio: Mitre 1, CBU 5',
        'Alias: d',
        'Observaciones: Pagar en x.test/7',
        `o a ${'8'.repeat(22)}`,
      ],
      meta: ['Email: a', 'Tel: 1', 'Nota: b'],
    },
  ],
  ['El alias es b', {}, { primary: 'Crear', paymentDetails: ['El alias es b'] }],
  [`${'a'.repeat(36)}: x\n${'b'.repeat(37)}: y`, {}, { primary: `${'b'.repeat(37)}: y` }],
  ['Total: 1.500,00', {}, { amount: '$ 1.500,00' }],
  ['Total: EUR 20', { totals }, { amount: 'EUR 20' }],
  ['Total: 1.500,00\nMoneda: USD', {}, { amount: 'USD 1.500,00' }],
  ['Importe: 20', { currency: 'USD' }, { amount: 'USD 20' }],
  ['', { totals }, { amount: formatCents(150_000) }],
  ['', { template: { totals, currency: 'USD' } }, { amount: formatCents(150_000, 'USD') }],
])('parses the summary %j of the record %j', (resumen, datos, row) => {
  expect(parseChangeSummary({ ...change('Crear'), resumen, datos }, 'es')).toMatchObject(row)
})

test.each([
  [['Cobros de la factura', 'Cobros de la factura'], true, 'Cobros registrados', 'Ver en Facturación'],
  [['Cobros de la factura', 'Cobros de la factura'], false, 'Cobros de la factura', 'Ver en Facturación'],
  [['Anular cobro', 'Crear comprobante'], true, 'Facturación actualizada', 'Ver en Facturación'],
  [['Importar extracto', 'Crear asiento'], true, 'Cambios aplicados', 'Ver en Contabilidad'],
  [['Cruce', 'Cupón'], false, 'Cambios sin aplicar', 'Ver en Ventas'],
  [['Conciliación'], true, 'Conciliación', 'Ver en Bancos'],
  [[''], true, 'Cambios aplicados', undefined],
])('for %j, applied: %s, the heading is %j', (titles, done, heading, link) => {
  const items = titles.map((title) => change(title, done))
  expect([changesHeading(items, 'es'), changesWorkspaceLink(items, 'es')?.label]).toEqual([heading, link])
})
