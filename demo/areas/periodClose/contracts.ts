import { searchWords } from '#base/text.ts'
import { asText } from '#base/values.ts'
import type { AcquirerContract, PaymentMedium } from '#core/api/periodCloseRecords.ts'
import type { Organization } from '../../accounts.ts'
import { companyOf } from '../../company/company.ts'
import { VAT_BP } from '../../company/money/concepts.ts'
import type { Processor } from '../../company/money/records.ts'
import { isForDebitCards } from '../../company/money/terminals.ts'
import { rejectRequest, statePerOwner } from '../../demo.ts'
import { requireInteger, requireOneOf } from '../../routes/requestValues.ts'

const MEDIA: PaymentMedium[] = ['todos', 'debito', 'credito_1', 'credito_cuotas', 'qr', 'transferencia']

/** Returns a contract's id. Ignores how the platform is spelled, so that saving again replaces the contract. */
const contractId = (platform: string, medium: PaymentMedium) => `${searchWords(platform).replaceAll(' ', '')}-${medium}`

/**
 * The contracts by id. At first, they contain the terms of the terminals. A processor whose payouts are never compared
 * with the bank has no contract yet.
 */
export const contractsOf = statePerOwner((organization: Organization, demo) => {
  const terminals = companyOf(organization, demo).money.terminals.filter(({ processor }) => processor.matchedWithBank)
  return new Map(
    terminals.map((terminal): [string, AcquirerContract] => {
      const plataforma = terminal.processor.name.toLowerCase()
      const medioPago = isForDebitCards(terminal) ? 'debito' : 'todos'
      const id = contractId(plataforma, medioPago)
      const rates = { arancelBp: terminal.feeBp, ivaSobreArancelBp: VAT_BP, toleranciaBp: 5 }
      return [id, { id, plataforma, medioPago, ...rates, slaDiasHabiles: terminal.termDays }]
    }),
  )
})

export function findContract(contracts: Map<string, AcquirerContract>, processor: Processor, medium: PaymentMedium) {
  const ofMedium = (wanted: PaymentMedium) =>
    contracts.get(contractId(processor.name, wanted)) ?? contracts.get(contractId(processor.platform, wanted))
  return ofMedium(medium) ?? ofMedium('todos')
}

export function parseContract(body: Record<string, unknown>): AcquirerContract {
  const rate = (field: string) => requireInteger(body[field], 0, 10_000, 'Los porcentajes van de 0 a 100.')
  const plataforma = asText(body.plataforma).trim() || rejectRequest(400, 'Falta la plataforma.')
  const medioPago = requireOneOf(MEDIA, body.medioPago, 'Ese medio de pago no existe.')
  return {
    id: contractId(plataforma, medioPago),
    plataforma,
    medioPago,
    notas: asText(body.notas),
    arancelBp: rate('arancelBp'),
    ivaSobreArancelBp: rate('ivaSobreArancelBp'),
    toleranciaBp: rate('toleranciaBp'),
    slaDiasHabiles: requireInteger(body.slaDiasHabiles, 0, 365, 'El plazo va de 0 a 365 días hábiles.'),
  }
}
