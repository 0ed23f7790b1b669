import type { ComponentProps } from 'react'
import { Field } from './Field.tsx'
import { Held, Row } from './Held.fixture.tsx'
import { SecretInput } from './SecretInput.tsx'

function Moods({ label, ...props }: Partial<ComponentProps<typeof SecretInput>> & { label: string }) {
  return (
    <Row>
      <Field label={label} required>
        <Held start="">{(held) => <SecretInput {...props} {...held} />}</Held>
      </Field>
      <Field label={label} error="El servidor no la aceptó.">
        <Held start={'una clave\nde muestra'}>{(held) => <SecretInput {...props} {...held} />}</Held>
      </Field>
      <Field label={label} hint="Dejala vacía para conservarla.">
        <Held start="">{(held) => <SecretInput {...props} {...held} stored />}</Held>
      </Field>
    </Row>
  )
}

export const EmptyRefusedAndStored = () => <Moods label="Clave" />
export const OfSeveralLines = () => <Moods label="Llave privada" multiline placeholder="Pegá la llave completa" />
