import { SalesWorkspace } from './SalesWorkspace.tsx'
import { NO_SALES, oneSale } from './sales.fixture.ts'

const [ONE_SALE, NO_FIGURES] = [oneSale(1200), oneSale(null)]

export const ADayWithOneSale = () => <SalesWorkspace preview d={ONE_SALE} />
export const EveryFigureMissing = () => <SalesWorkspace preview d={NO_FIGURES} />
export const AMonthWithoutSales = () => <SalesWorkspace preview d={NO_SALES} />
export const NoDataset = () => <SalesWorkspace />
