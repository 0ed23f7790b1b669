import { SalesWorkspace } from './SalesWorkspace.tsx'
import { NO_SALES, sampleSalesData } from './sales.fixture.ts'

const [ONE_SALE, NO_FIGURES] = [sampleSalesData(1200), sampleSalesData(null)]

export const ADayWithOneSale = () => <SalesWorkspace preview d={ONE_SALE} />
export const SalesWithoutFigures = () => <SalesWorkspace preview d={NO_FIGURES} />
export const AMonthWithoutSales = () => <SalesWorkspace preview d={NO_SALES} />
export const MissingSalesData = () => <SalesWorkspace />
