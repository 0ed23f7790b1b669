import { LONG_NAME } from '#kit/samples.fixture.ts'
import { ObjectKanban } from './board/ObjectKanban.tsx'
import { ObjectForm } from './ObjectForm.tsx'
import { ObjectTable } from './ObjectTable.tsx'
import { CONTRACTS, contract, sampleObjectBoard, sampleObjectRows } from './objects.fixture.ts'

const ROWS = [contract('1', { nombre: LONG_NAME }, { pendientes: 1 }), contract('2', { etapa: null, monto: null })]
const NOTES = Array.from({ length: 11 }, (_, index) => ({
  clave: `n${index}`,
  nombre: `Nota ${index + 1}`,
  tipo: 'texto',
}))

export const Table = () => <ObjectTable object={CONTRACTS} preview={sampleObjectRows(ROWS)} />
export const TwentyFields = () => (
  <ObjectTable object={{ ...CONTRACTS, campos: [...CONTRACTS.campos, ...NOTES] }} preview={sampleObjectRows(ROWS)} />
)
export const NoRows = () => <ObjectTable object={CONTRACTS} preview={sampleObjectRows([])} />
export const Board = () => <ObjectKanban object={CONTRACTS} board={sampleObjectBoard(...ROWS)} />
export const Form = () => <ObjectForm object={CONTRACTS} />
