/*
 * Renders the investment screens from fixture data for the gallery, each export showing one state
 * of a workspace or portfolio.
 */
import { InvestmentsWorkspace } from './banks/InvestmentsWorkspace.tsx'
import { AT_THE_BANKS, PORTFOLIO } from './investments.fixture.ts'
import { InvestmentPortfolio } from './portfolio/InvestmentPortfolio.tsx'

/**
 * Empty lists rather than missing ones, because the workspace reads their lengths and maps over
 * them. The currency is still needed to label the amounts.
 */
const NOTHING = { moneda_activa: 'ARS', monedas: [], posiciones: [], por_banco: [], evolucion: [], historial: [] }

export const InvestmentsAtBanks = () => <InvestmentsWorkspace preview d={AT_THE_BANKS} />
export const NoInvestmentsAtBanks = () => <InvestmentsWorkspace preview d={NOTHING} />
export const APortfolioWithGaps = () => <InvestmentPortfolio preview data={PORTFOLIO} />
export const PerformanceOfPortfolio = () => <InvestmentPortfolio preview data={PORTFOLIO} view="rendimiento" />
export const NoPortfolio = () => <InvestmentPortfolio preview data={{ ...PORTFOLIO, grupos: [] }} />
