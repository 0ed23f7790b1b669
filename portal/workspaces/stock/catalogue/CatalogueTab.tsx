import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { formatNumber } from '#locale/formatNumbers.ts'
import { FormPanel } from '../../shared/forms/FormPanel.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import type { FormSwitch } from '../../shared/page/useOpenTabAndForm.ts'
import type { Writes } from '../../shared/page/useWrites.ts'
import { ImportCard } from '../import/ImportCard.tsx'
import { CatalogueTable } from './CatalogueTable.tsx'
import { PriceUpdateForm } from './PriceUpdateForm.tsx'
import { ProductForm } from './ProductForm.tsx'
import type { Catalogue } from './useCatalogue.ts'

type Props = { catalogue: Catalogue; writes: Writes; form: FormSwitch; tools: FormSwitch; onOpen: (id: string) => void }

export function CatalogueTab({ catalogue: { productList, isFiltered }, writes, form, tools, onOpen }: Props) {
  const rows = productList.data
  return (
    <>
      <FormPanel form={form}>
        <ProductForm writes={writes} onSaved={form.close} />
      </FormPanel>
      <FormPanel form={tools}>
        <PriceUpdateForm writes={writes} />
        <ImportCard writes={writes} />
      </FormPanel>
      <TitledCard title="Catálogo" description={rows && `${formatNumber(rows.length)} producto(s)`}>
        <ScreenState
          keepsData
          query={productList}
          empty={isFiltered ? 'No hay productos para esos filtros.' : 'Todavía no hay productos cargados.'}
        >
          {(products) => <CatalogueTable products={products} onOpen={onOpen} />}
        </ScreenState>
      </TitledCard>
    </>
  )
}
