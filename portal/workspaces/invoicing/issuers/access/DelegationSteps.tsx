import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import type { ArcaConnectionState } from '#core/api/invoicing/issuerRecords.ts'
import type { Issuer } from '#core/api/invoicing/setupRecords.ts'
import { Button } from '#core/ui/Button.tsx'
import { Warning } from '#kit/actions/Warning.tsx'
import { ArrowPathIcon } from '#locale/brivokUiIcons.ts'
import { formatPointOfSale } from '../../invoice/vouchers.ts'
import { CardActionOutcome } from '../../parts/ActionOutcome.tsx'
import { ButtonRow } from '../../parts/Form.tsx'
import { type PageActionProps, useCardAction } from '../../parts/useCardAction.ts'
import { DelegationGuide } from './ArcaLinks.tsx'
import { VerificationBox } from './VerificationBox.tsx'

/** `state` is undefined until it is loaded. */
export type StepsProps = PageActionProps & { issuer: Issuer; state?: ArcaConnectionState }

export function DelegationSteps({ issuer, state, ...page }: StepsProps) {
  const action = useCardAction(page)
  const { provider, verification } = state ?? {}
  const points = verification?.pointsOfSale?.map(formatPointOfSale).join(', ')
  return (
    <>
      {provider?.available && (
        <p className="max-w-prose">
          Autorizá Facturación Electrónica al CUIT <b className="figures">{provider.certificateCuit}</b> desde el
          Administrador de Relaciones de ARCA. Tu empresa factura con su propio CUIT y punto de venta.
        </p>
      )}
      {state && !provider?.available && (
        <Warning>El equipo de BRIVOK debe completar su autorización fiscal para este entorno.</Warning>
      )}
      <DelegationGuide />
      <ButtonRow>
        <Button
          variant={verification?.ready ? 'outline' : 'dark'}
          disabled={action.busy || !provider?.available}
          onClick={() => action.run(() => invoicingApi.checkConnection(issuer.id))}
        >
          <ArrowPathIcon />
          Comprobar autorización y punto de venta
        </Button>
      </ButtonRow>
      <CardActionOutcome {...action} busyLabel="Consultando a ARCA…" />
      {verification && (
        <VerificationBox key={verification.checkedAt} ready={verification.ready}>
          {verification.message}
          {points && ` Puntos de venta: ${points}.`}
        </VerificationBox>
      )}
    </>
  )
}
