// What ARCA says about the companies that a user represents.
import type { CompanyPreview, DiscoveredCompany } from '#core/api/invoicing/issuerRecords.ts'
import type { IssuerMode } from '#core/api/invoicing/setupRecords.ts'
import { type Demo, rejectRequest } from '../../../demo.ts'
import { inventTaxpayer } from '../taxpayers.ts'

const POINTS_OF_SALE = [
  { number: 4, name: 'Casa central' },
  { number: 12, name: 'Ventas por internet' },
]

/** Returns none, one or two points of sale, depending on the last digit of the CUIT. */
export const pointsOfSaleOf = (cuit: string) => POINTS_OF_SALE.slice(0, Number(cuit.at(-1)) % 3)

export const parseIssuerMode = (mode: unknown): IssuerMode =>
  mode === 'production' || mode === 'homologation'
    ? mode
    : rejectRequest(400, 'Elegí si los comprobantes son reales o de prueba.')

export const previewIdOf = (cuit: string, mode: IssuerMode) => `${mode}-${cuit}`

export function companyPreview(demo: Demo, cuit: string, mode: IssuerMode): CompanyPreview {
  const { name, address, vatCondition } = inventTaxpayer(cuit)
  const pointsOfSale = pointsOfSaleOf(cuit)
  return {
    id: previewIdOf(cuit, mode),
    profile: {
      name,
      address,
      city: 'Rosario',
      province: 'Santa Fe',
      postalCode: '2000',
      taxCondition: vatCondition === 1 ? 'registered' : 'monotax',
      checkedAt: demo.timestamp(),
    },
    pointsOfSale,
    notice: pointsOfSale.length
      ? undefined
      : 'ARCA no informa puntos de venta para servicios web. Creá uno y escribí su número.',
  }
}

/** Returns the companies that the user represents. Without a `platformCuit`, none of them is ready. */
export function representedCompanies(demo: Demo, mode: IssuerMode, platformCuit?: string): DiscoveredCompany[] {
  const found = (cuit: string, estado: string, pasos: string[]) => {
    const preview = companyPreview(demo, cuit, mode)
    return { cuit, nombre: preview.profile.name, estado, pasos, preview }
  }
  const delegate = platformCuit
    ? ['Entrá al Administrador de Relaciones de ARCA.', `Autorizá Facturación Electrónica al CUIT ${platformCuit}.`]
    : ['Un administrador global tiene que cargar la autorización fiscal de BRIVOK, o podés usar un certificado propio.']
  return [
    platformCuit ? found('30712345671', 'lista', []) : found('30712345671', 'falta_delegar', delegate),
    found('30715000012', 'falta_delegar', delegate),
    found('20284000189', 'falta_punto_de_venta', [
      'Entrá a Administración de puntos de venta y domicilios en ARCA.',
      'Agregá un punto de venta para servicios web.',
    ]),
    {
      cuit: '30700000008',
      nombre: '',
      estado: 'sin_datos',
      pasos: [],
      error: 'El padrón de ARCA no respondió por este CUIT.',
    },
  ]
}
