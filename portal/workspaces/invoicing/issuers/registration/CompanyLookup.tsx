import { digitsOf } from '#base/text.ts'
import type { IssuerMode } from '#core/api/invoicing/setupRecords.ts'
import { Button } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { Warning } from '#kit/actions/Warning.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { formatAnyDate } from '#locale/formatDates.ts'
import { LabelSelect } from '../../../shared/forms/LabelSelect.tsx'
import { FetchError } from '../../parts/FetchError.tsx'
import { FieldGrid, Form } from '../../parts/Form.tsx'
import { VerificationBox } from '../access/VerificationBox.tsx'
import { isCompleteCuit, MODE_LABELS } from '../issuerLabels.ts'
import { changeCuit, changeIssuerMode } from './registration.ts'
import type { RegistrationProps } from './useCompanyRegistration.ts'

export function CompanyLookup({ registration }: RegistrationProps) {
  const { cuit, mode, preview, platform, busy, running, update, lookUp, errorOf } = registration
  return (
    <Form label="Consultar datos en ARCA" onSubmit={lookUp}>
      <FieldGrid>
        <Field label="CUIT de la empresa" required>
          <TextInput
            inputMode="numeric"
            placeholder="Once dígitos"
            value={cuit}
            onChange={(text) => update((current) => changeCuit(current, digitsOf(text).slice(0, 13)))}
          />
        </Field>
        <Field label="Facturación">
          <LabelSelect
            labels={MODE_LABELS}
            value={mode}
            onChange={({ target }) => update((current) => changeIssuerMode(current, target.value as IssuerMode))}
          />
        </Field>
        <Button
          type="submit"
          disabled={busy || !isCompleteCuit(cuit) || !platform.isSuccess || !platform.data.available}
          className="self-end justify-self-start"
        >
          {running === 'lookUp' ? 'Consultando a ARCA…' : 'Consultar datos en ARCA'}
        </Button>
      </FieldGrid>
      <ActionLine error={errorOf('lookUp')} />
      <FetchError query={platform} />
      {platform.isSuccess && !platform.data.available && (
        <Warning>
          La autorización fiscal de BRIVOK todavía no está configurada para este entorno. Podés registrar los datos de
          tu empresa y conectar un certificado propio.
        </Warning>
      )}
      {preview && (
        <VerificationBox ready>
          <p>Datos consultados en ARCA el {formatAnyDate(preview.profile?.checkedAt)}.</p>
          {preview.notice && <p>{preview.notice}</p>}
        </VerificationBox>
      )}
    </Form>
  )
}
