import { LONG_NAME } from '#kit/samples.fixture.ts'
import { ObjectKanban } from './board/ObjectKanban.tsx'
import { ObjectForm } from './ObjectForm.tsx'
import { ObjectTable } from './ObjectTable.tsx'
import { boardOf, CONTRACTS, contract, pageOf } from './objects.fixture.ts'

const ROWS = [contract('1', { nombre: LONG_NAME }, { pendientes: 1 }), contract('2', { etapa: null, monto: null })]
const NOTES = Array.from({ length: 11 }, (_, index) => ({
  clave: `n${index}`,
  nombre: `Nota ${index + 1}`,
  tipo: 'texto',
}))

export const Table = () => <ObjectTable object={CONTRACTS} preview={pageOf(ROWS)} />
export const TwentyFields = () => (
  <ObjectTable object={{ ...CONTRACTS, campos: [...CONTRACTS.campos, ...NOTES] }} preview={pageOf(ROWS)} />
)
export const NoRows = () => <ObjectTable object={CONTRACTS} preview={pageOf([])} />
export const Board = () => <ObjectKanban object={CONTRACTS} board={boardOf(...ROWS)} />
export const Form = () => <ObjectForm object={CONTRACTS} />
