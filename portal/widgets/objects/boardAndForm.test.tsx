import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { expect, onTestFinished, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import type { ObjectBoard } from '#core/api/objectRecords.ts'
import { regionByCode, setRegionProvider } from '#locale/regions.ts'
import { errorResponse } from '#tests/support/fakeServer.ts'
import { openWithPermissions } from '#tests/support/openWithPermissions.tsx'
import { WidgetCard } from '../WidgetCard.tsx'
import { sampleWidget } from '../widgets.fixture.ts'
import { ObjectKanban } from './board/ObjectKanban.tsx'
import { ObjectForm } from './ObjectForm.tsx'
import { CONTRACTS, contract, EQUIPMENT, sampleObjectBoard } from './objects.fixture.ts'

const ROWS = '/api/objects/abonos/rows'
const column = (name: string) => page.getByRole('listitem', { name, exact: true })
const field = (label: string) => page.getByLabelText(label, { exact: true })

function LiveBoard({ read }: { read: () => ObjectBoard }) {
  const { data } = useQuery({ queryKey: ['widget'], queryFn: read })
  return data && <ObjectKanban object={CONTRACTS} board={data} />
}

test('a card stays if its move is rejected or waits for approval, and keeps the focus if the move works', async () => {
  const responses = [errorResponse(409, 'Está cerrada.')(), { pendiente_creado: true }, {}]
  const read = () => sampleObjectBoard(contract('1', { etapa: responses.length ? 'Nuevo' : 'Firmado' }))
  await openWithPermissions(<LiveBoard read={read} />, ['editar_datos'], {
    [`PATCH ${ROWS}/1`]: () => responses.shift(),
  })
  async function move() {
    await page.getByRole('combobox', { name: 'Mover a…' }).click()
    await expect.element(page.getByRole('listbox')).toHaveTextContent('Mover a…FirmadoVencido')
    await page.getByRole('option', { name: 'Firmado' }).click()
  }
  await expect
    .element(column('Nuevo'))
    .toMatchTextContent(/^Nuevo1USD\s1\.200,50Abono 1USD\s1\.200,50Horas: 1,234Desde: —Mover/)
  await move()
  await expect.element(page.getByRole('alert')).toHaveTextContent('Está cerrada.')
  await move()
  await expect.element(page.getByText(/^Guardamos lo demás/)).toBeVisible()
  await move()
  await expect.element(column('Firmado').getByRole('button', { name: /^Abono 1/ })).toHaveFocus()
  await expect.element(page.getByText(/^Guardamos lo demás/)).not.toBeInTheDocument()
})

test('the error of a rejected move is visible, even if the card is far down its column', async () => {
  const cards = Array.from({ length: 40 }, (_, index) => contract(`${index}`))
  await openWithPermissions(<ObjectKanban object={CONTRACTS} board={sampleObjectBoard(...cards)} />, ['editar_datos'], {
    [`PATCH ${ROWS}/39`]: errorResponse(409, 'Está cerrada.'),
  })
  await page.getByRole('combobox', { name: 'Mover a…' }).last().click()
  await page.getByRole('option', { name: 'Firmado' }).click()
  await expect.element(page.getByRole('alert')).toBeInViewport()
})

test('the form keeps its text after an error, and is ready for the next row after a save', async () => {
  const responses = [errorResponse(400, 'Falta Horas.')(), {}, { pendiente_creado: true }]
  const { posted } = await openWithPermissions(<ObjectForm object={CONTRACTS} />, ['editar_datos'], {
    ...EQUIPMENT,
    [`POST ${ROWS}`]: () => responses.shift(),
  })
  await field('Desde').fill('01/02/2026')
  await field('Nota').fill('oculta')
  await userEvent.keyboard('{Enter}')
  await expect.element(page.getByRole('alert')).toHaveTextContent('Falta Horas.')
  await userEvent.keyboard('{Enter}')
  await expect.element(page.getByText('Guardado. Podés cargar otro.')).toBeVisible()
  await expect.element(field('Desde')).toHaveValue('')
  await userEvent.keyboard('{Enter}Segundo{Enter}')
  await expect.element(page.getByText(/^Guardamos lo demás/)).toBeVisible()
  const first = { valores: { desde: '2026-02-01', nota: 'oculta' } }
  expect(posted().map(({ body }) => body)).toEqual([first, first, { valores: { nombre: 'Segundo' } }])
})

test('text typed into the form is kept if a new filter of its section fails to load', async () => {
  const responses = [{ objeto: CONTRACTS }, errorResponse(500, 'Se cayó.')()]
  function Section() {
    const [buscar, setBuscar] = useState<string>()
    return (
      <>
        <button type="button" onClick={() => setBuscar('x')}>
          Filtrar
        </button>
        <WidgetCard w={sampleWidget('formulario', 'Cargar')} filtros={{ buscar }} />
      </>
    )
  }
  await openWithPermissions(<Section />, ['editar_datos'], {
    ...EQUIPMENT,
    'GET /api/widgets/w1/data': () => responses.shift(),
  })
  await field('Nombre').fill('A medio cargar')
  await page.getByRole('button', { name: 'Filtrar' }).click()
  await expect.element(page.getByRole('alert')).toMatchTextContent('Se cayó.')
  await expect.element(field('Nombre')).toHaveValue('A medio cargar')
})

test.each([
  ['MX', '1,234.56', ['El dígito verificador del RFC no coincide.']],
  ['AR', '1.234,56', []],
])('in %s an amount is typed as %s, and an invalid tax number warns %j', async (country, example, warnings) => {
  setRegionProvider(() => regionByCode(country))
  onTestFinished(() => setRegionProvider())
  await openWithPermissions(<ObjectForm object={CONTRACTS} />, ['editar_datos'], EQUIPMENT)
  await field('Identificador').fill('GODE561231GR7')
  await expect.element(field('Monto (USD)')).toHaveAttribute('placeholder', example)
  expect(
    page
      .getByRole('alert')
      .elements()
      .map((line) => line.textContent),
  ).toEqual(warnings)
})

test('a user who may not edit gets neither a form nor a way to move a card', async () => {
  await openWithPermissions(
    <>
      <ObjectForm object={CONTRACTS} />
      <ObjectKanban object={CONTRACTS} board={sampleObjectBoard(contract('1'))} />
    </>,
    [],
    {},
  )
  await expect.element(page.getByText(/^No tenés permiso/)).toBeVisible()
  expect(document.querySelector('form, [role=combobox], [draggable=true]')).toBeNull()
})
