import { useState } from 'react'
import { Button } from '#core/ui/Button.tsx'
import { formatCents } from '#locale/formatNumbers.ts'
import { ActionLine } from '../actions/ActionLine.tsx'
import { LONG_NAME } from '../samples.fixture.ts'
import { AmountInput } from './AmountInput.tsx'
import { Checkbox } from './Checkbox.tsx'
import { DateInput } from './DateInput.tsx'
import { Field } from './Field.tsx'
import { Select } from './Select.tsx'
import { SampleFieldGrid, Stateful } from './Stateful.fixture.tsx'
import { TextArea, TextInput } from './TextInput.tsx'
import type { TypedAmount } from './typedAmount.ts'

export function CompleteForm() {
  const [day, setDay] = useState('2026-03-31')
  const [amount, setAmount] = useState<TypedAmount>(null)
  const [note, setNote] = useState('')
  const [approval, setApproval] = useState(true)
  const [notice, setNotice] = useState('')
  return (
    <form
      className="grid max-w-140 gap-4 sm:grid-cols-3"
      onSubmit={(event) => {
        event.preventDefault()
        if (typeof amount === 'number') setNotice(`Orden creada por ${formatCents(amount)}.`)
      }}
    >
      <Field label="Medio de pago">
        <Select>
          <option>Transferencia</option>
          <option>Cheque</option>
        </Select>
      </Field>
      <Field label="Fecha" required>
        <DateInput value={day} onChange={({ target }) => setDay(target.value)} />
      </Field>
      <Field label="Importe" required hint="Antes de retenciones.">
        <AmountInput currency="ARS" value={amount} onChange={setAmount} />
      </Field>
      <Field label="Referencia" className="col-span-full">
        <TextArea value={note} onChange={setNote} />
      </Field>
      <Checkbox label="Exigir doble control" checked={approval} onChange={setApproval} className="col-span-full" />
      <ActionLine notice={notice} className="col-span-full" />
      <Button type="submit" variant="dark">
        Crear orden
      </Button>
    </form>
  )
}

export const Texts = () => (
  <SampleFieldGrid>
    <Field label="Razón social" required>
      <Stateful initial="">{(state) => <TextInput {...state} placeholder="Como figura en ARCA" />}</Stateful>
    </Field>
    <Field label={LONG_NAME} hint="Aparece en el encabezado de cada comprobante.">
      <Stateful initial={LONG_NAME}>{(state) => <TextInput {...state} />}</Stateful>
    </Field>
    <Field label="Cantidad">
      <Stateful initial="2,5">{(state) => <TextInput {...state} inputMode="decimal" />}</Stateful>
    </Field>
    <Field label="Punto de venta">
      <TextInput value="0004" readOnly />
    </Field>
    <Field label="Sucursal" hint="Se elige después del primer cierre.">
      <TextInput value="Quilmes" disabled />
    </Field>
  </SampleFieldGrid>
)

export const Errors = () => (
  <SampleFieldGrid>
    <Field label="CUIT" hint="Once dígitos." error="El dígito verificador no coincide.">
      <Stateful initial="30-71184206-4">{(state) => <TextInput {...state} />}</Stateful>
    </Field>
    <Field label="Proveedor" error="Elegí a quién le pagás.">
      <Select placeholder="Elegí un proveedor">{[]}</Select>
    </Field>
    <Field label="Vencimiento" error="Es anterior a la fecha de emisión.">
      <DateInput value="2026-01-05" />
    </Field>
    <Field label="Motivo" error="Contá por qué se rechaza.">
      <Stateful initial="">{(state) => <TextArea {...state} />}</Stateful>
    </Field>
  </SampleFieldGrid>
)
