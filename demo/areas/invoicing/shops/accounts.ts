import type { Session } from '../../../accounts.ts'
import { type Company, companyOf } from '../../../company/company.ts'
import { bestSellersOf } from '../../../company/trade/catalogue.ts'
import type { Issuer, Product } from '../../../company/trade/records.ts'
import { type Demo, rejectRequest, statePerOwner } from '../../../demo.ts'
import type { Consent } from '../../consent/createConsentPage.ts'
import { platformsOf } from '../../platforms.ts'
import { createOauthClient } from '../oauthClient.ts'
import { listingIdOf, type ShopOrder, seedOrders } from './seedOrders.ts'

const SAMPLE_NAMES = ['Tienda oficial', 'Ofertas y saldos']

export type ShopAccount = {
  id: string
  name: string
  /** A disconnected account keeps its orders, so that none is invoiced twice when it is connected again. */
  connected: boolean
  policy: { issuer?: Issuer; prepare: boolean; autoEmit: boolean }
  /** The company's product that is sold in each listing of the marketplace. */
  links: Map<string, Product>
  orders: ShopOrder[]
}

export const marketplaceAppOf = statePerOwner(createOauthClient)

function createShopAccount(company: Company, index: number, issuer?: Issuer): ShopAccount {
  const orders = seedOrders(company, index)
  return {
    id: `ml-${index + 1}`,
    name: (company.organization.sample && SAMPLE_NAMES[index]) || `Cuenta ${index + 1}`,
    connected: true,
    policy: { issuer, prepare: false, autoEmit: false },
    links: new Map(bestSellersOf(company.trade).map((product) => [listingIdOf(product), product])),
    orders,
  }
}

export const shopAccountsOf = statePerOwner((company: Company) =>
  company.organization.sample
    ? SAMPLE_NAMES.map((_, index) => createShopAccount(company, index, company.trade.issuers[0]))
    : [],
)

/** Tells the list of connections whether an account is connected. */
export function updateMarketplaceConnection(company: Company, demo: Demo) {
  for (const platform of platformsOf(company.organization, demo))
    if (platform.connection === 'oauth')
      platform.conectada = shopAccountsOf(company, demo).some(({ connected }) => connected)
}

export function createMarketplaceConsent(demo: Demo, { organization }: Session): Consent {
  if (!marketplaceAppOf(demo, demo).hasSecret)
    rejectRequest(409, 'Mercado Libre todavía no está habilitado para BRIVOK.')
  return {
    service: 'Mercado Libre',
    purpose: 'leer tus pedidos y los datos fiscales de tus compradores',
    allow() {
      const company = companyOf(organization, demo)
      const accounts = shopAccountsOf(company, demo)
      const known = accounts.find(({ connected }) => !connected)
      if (known) known.connected = true
      else accounts.push(createShopAccount(company, accounts.length))
      updateMarketplaceConnection(company, demo)
      return '/ventas-online-conectadas?result=ok'
    },
    cancelled: '/ventas-online-conectadas?result=cancelado',
  }
}
