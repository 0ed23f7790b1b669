/*
 * Lists the production recipes and, where editing is allowed, puts a form above them for adding
 * one. The form keeps what the user types in a draft. On save it turns that text into numbers,
 * sends the recipe through `writes.run` and then clears part of the draft. The list has its own
 * path: it reads `recipesQuery` and draws a card for each recipe. The two halves share no state
 * here.
 */
import { useQuery } from '@tanstack/react-query'
import { Pill } from '#core/ui/Pill.tsx'
import { AmountInput } from '#kit/fields/AmountInput.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import type { TypedAmount } from '#kit/fields/typedAmount.ts'
import { useDraft } from '#kit/fields/useDraft.ts'
import { ScreenState, STANDALONE_CARD } from '#kit/loading/ScreenState.tsx'
import { centsToMoney, formatQuantity, parseQuantity } from '../shared/figures.ts'
import { FormCard } from '../shared/forms/FormCard.tsx'
import { QuantityField } from '../shared/forms/QuantityField.tsx'
import { ProductField } from '../shared/inventory/InventoryFields.tsx'
import { TitledCard } from '../shared/page/TitledCard.tsx'
import type { Writes } from '../shared/page/useWrites.ts'
import { parseQuantityOrOne, type TabProps } from './formParts.ts'
import { produccionApi } from './produccionApi.ts'
import { recipesQuery } from './queries.ts'
import type { ProductionRecipe } from './records.ts'

/** The fields to clear after a save. The others stay for the next recipe. */
const CLEARED_AFTER_SAVE = { codigo: '', nombre: '', quantity: '1', waste: '0' }

/**
 * The cost is null while it is unknown, so `centsToMoney` gets either cents or null. The saved
 * message and the card both use this text.
 */
const formatBatchCost = (recipe: ProductionRecipe) => centsToMoney(recipe.costoEstimadoLoteCentavos, recipe.moneda)
/**
 * Takes the recipe that the server returned, not the one that was sent: `NewRecipe` has no
 * estimated cost per batch.
 */
const recipeSavedMessage = (recipe: ProductionRecipe) =>
  `Receta ${recipe.codigo} guardada (costo estimado por lote: ${formatBatchCost(recipe)}).`

function RecipeForm({ writes }: { writes: Writes }) {
  // The first four starting values come from the same object that `save` restarts the draft with,
  // so those fields look the same after a save as they did at first. The key 'recipe' must match
  // the one passed to `writes.run` in `save`, or `busy` would stay false while the recipe is being
  // saved.
  const draft = useDraft(
    {
      ...CLEARED_AFTER_SAVE,
      product: '',
      units: '1',
      material: '',
      labour: 0 as TypedAmount,
      overhead: 0 as TypedAmount,
    },
    { name: 'receta', busy: writes.running === 'recipe', keptAcrossViews: true },
  )

  async function save() {
    const { codigo, nombre, product, units, labour, overhead, material, quantity, waste } = draft.values
    // An amount that can't be read stops the save before any request. The check also narrows the
    // types, so `?? 0` below only has to turn a missing amount into zero cents.
    if (labour === 'invalid' || overhead === 'invalid') return
    // Waste is typed as a percentage and sent in basis points, so 2.5 becomes 250. Rounding is
    // needed because the product may not be whole: 0.29 * 100 gives 28.999999999999996, which must
    // be sent as 29. `parseQuantityOrOne` would be wrong here, because it would turn a waste of
    // zero into 1 %.
    const mermaBp = Math.round((parseQuantity(waste) ?? 0) * 100)
    // The form asks for one main material, so `materiales` has a single line although the type
    // takes a list. A yield or quantity that is empty, invalid or zero is sent as 1.
    const recipe = {
      codigo,
      nombre,
      productoFinalId: product,
      rendimientoUnidades: parseQuantityOrOne(units),
      moneda: 'ARS',
      costoManoObraCentavos: labour ?? 0,
      costoIndirectoCentavos: overhead ?? 0,
      materiales: [{ productId: material, cantidadPorLote: parseQuantityOrOne(quantity), mermaBp }],
    }
    // The draft is cleared only after a truthy result. Otherwise the typed values stay in the form
    // for another attempt.
    if (await writes.run('recipe', () => produccionApi.crearReceta(recipe), recipeSavedMessage))
      draft.restart(CLEARED_AFTER_SAVE)
  }

  // The `fallbackQuantity` values mirror the fallbacks in `save`: 1 for the yield and the
  // material's quantity, 0 for the waste. Change both places together.
  return (
    <FormCard
      title="Nueva receta (BOM)"
      description="Vinculá el producto terminado y su materia prima principal desde el catálogo de Stock."
      writes={writes}
      name="recipe"
      submitLabel="Guardar receta"
      onSubmit={save}
    >
      <Field label="Código (ej. BOM-01)" required>
        <TextInput {...draft.field('codigo')} />
      </Field>
      <Field label="Nombre de la receta" required>
        <TextInput {...draft.field('nombre')} />
      </Field>
      <ProductField label="Producto terminado" required className="@sm:col-span-2" {...draft.field('product')} />
      <QuantityField label="Rendimiento (unidades/lote)" required fallbackQuantity={1} {...draft.field('units')} />
      <Field label="Mano de obra ($/lote)">
        <AmountInput {...draft.field('labour')} allowZero />
      </Field>
      <ProductField label="Materia prima" required className="@sm:col-span-2" {...draft.field('material')} />
      <QuantityField label="Cantidad MP / lote" required fallbackQuantity={1} {...draft.field('quantity')} />
      <QuantityField label="Merma esperada %" fallbackQuantity={0} {...draft.field('waste')} />
      <Field label="Indirectos ($/lote)">
        <AmountInput {...draft.field('overhead')} allowZero />
      </Field>
    </FormCard>
  )
}

/**
 * Waste is shown with one decimal, so 250 basis points read as 2.5 % and 125 as 1.3 %, although
 * the stored value is finer. A material without waste gets no note. `lineNo` is the React key, so
 * it must be unique within a recipe. A recipe without a material list still renders, with an empty
 * list.
 */
function RecipeCard({ recipe }: { recipe: ProductionRecipe }) {
  return (
    <TitledCard
      title={recipe.nombre}
      action={
        <Pill tone="accent" className="self-start">
          {recipe.codigo}
        </Pill>
      }
      description={`Produce ${formatQuantity(recipe.rendimientoUnidades)} u. de ${recipe.productoFinalNombre} · Costo est. ${formatBatchCost(recipe)}`}
    >
      <ul className="grid gap-1 px-4.5 pb-4 text-compact">
        {recipe.materiales?.map(({ lineNo, cantidadPorLote, nombre, mermaBp }) => (
          <li key={lineNo}>
            • {formatQuantity(cantidadPorLote)} × {nombre}
            {mermaBp > 0 && <span className="text-muted"> (+{(mermaBp / 100).toFixed(1)} % merma)</span>}
          </li>
        ))}
      </ul>
    </TitledCard>
  )
}

/**
 * `editable` hides only the form, so the recipes can be read without it. `useQuery` is called
 * inside the JSX, which works because it runs on every render. It must not move into a condition
 * or into the callback below.
 */
export function RecipesTab({ writes, editable }: TabProps) {
  return (
    <>
      {editable && <RecipeForm writes={writes} />}
      <ScreenState keepsData query={useQuery(recipesQuery)} empty="Todavía no hay recetas." className={STANDALONE_CARD}>
        {(recipes) => (
          <div className="grid @3xl:grid-cols-2 gap-4">
            {recipes.map((recipe) => (
              <RecipeCard key={recipe.id} recipe={recipe} />
            ))}
          </div>
        )}
      </ScreenState>
    </>
  )
}
