import type { ComponentProps } from 'react'
import { AmountInput } from './AmountInput.tsx'
import { Field } from './Field.tsx'
import { SampleFieldGrid, Stateful } from './Stateful.fixture.tsx'
import { TextInput } from './TextInput.tsx'

const Amount = ({ value, ...props }: ComponentProps<typeof AmountInput>) => (
  <Stateful initial={value}>{(state) => <AmountInput {...props} {...state} />}</Stateful>
)

export const AllowedAmounts = () => (
  <SampleFieldGrid>
    <Field label="Importe" required hint="Mayor que cero.">
      <Amount value={null} currency="ARS" />
    </Field>
    <Field label="Fondo inicial" hint="Puede ser cero.">
      <Amount value={0} currency="USD" allowZero />
    </Field>
    <Field label="Saldo" hint="Puede ser negativo.">
      <Amount value={-98_765_432_109} currency="ARS" allowZero allowNegative />
    </Field>
  </SampleFieldGrid>
)

export const InvalidAndLocked = () => (
  <SampleFieldGrid>
    <Field label="Importe">
      <Amount value={-1500} />
    </Field>
    <Field label="Pago" error="Supera el saldo de la factura.">
      <Amount value={25_000_000} currency="ARS" />
    </Field>
    <Field label="Precio del pedido">
      <Amount value={1_234_550} currency="ARS" readOnly />
    </Field>
    <Field label="Vuelto">
      <Amount value={0} currency="ARS" disabled />
    </Field>
  </SampleFieldGrid>
)

export const InInvoiceLines = () => (
  <div className="grid max-w-140 grid-cols-[1fr_4rem_8rem] items-start gap-2">
    {['Harina 000, bolsa de 25 kg', 'Flete'].map((name, line) => (
      <div key={name} className="contents">
        <TextInput aria-label="Descripción" value={name} />
        <TextInput aria-label="Cantidad" inputMode="decimal" value="12" />
        <Amount aria-label="Precio unitario" value={line ? 950_000 : 1_874_025} />
      </div>
    ))}
  </div>
)
