import type { ReactNode } from 'react'
import { LONG_NAME } from '../samples.fixture.ts'
import type { CheckableInputProps } from './CheckableInput.tsx'
import { Checkbox } from './Checkbox.tsx'
import { SampleFieldGrid, Stateful } from './Stateful.fixture.tsx'
import { Switch } from './Switch.tsx'

const STATES = [
  { start: false, label: 'Enviar por correo' },
  { start: true, label: LONG_NAME, hint: 'Recibe una copia de cada comprobante.' },
  { start: false, label: 'Débito automático', error: 'Falta el CBU del cliente.' },
  { start: true, label: 'Doble control', disabled: true, hint: 'Lo exige tu empresa.' },
]

const States = ({ Box }: { Box: (props: CheckableInputProps) => ReactNode }) => (
  <SampleFieldGrid>
    {STATES.map(({ start, ...state }) => (
      <Stateful key={state.label} initial={start}>
        {({ value, onChange }) => <Box {...state} checked={value} onChange={onChange} />}
      </Stateful>
    ))}
  </SampleFieldGrid>
)

export const CheckBoxes = () => <States Box={Checkbox} />
export const Switches = () => <States Box={Switch} />

export const SomeRowsSelected = () => (
  <Stateful initial={false}>
    {({ value, onChange }) => (
      <Checkbox aria-label="Seleccionar todo" mixed={!value} checked={value} onChange={onChange} />
    )}
  </Stateful>
)
