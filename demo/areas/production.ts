/*
 * Serves the recipes, orders and projects of a company's workshop and takes new ones. A write
 * first goes through `parseWrite`, which joins the parsed request with the workshop's lists; the
 * handler then checks the body, pushes to those lists and answers with the same kind of row that
 * the reading routes return. Completing an order is the step that touches stock: it takes out the
 * materials, brings in the product and freezes the cost.
 */
import { foldForSearch } from '#base/text.ts'
import { asList, asNumber, asRecord, asText } from '#base/values.ts'
import type { ProjectEntry } from '#workspaces/production/records.ts'
import { ensureMainWarehouse, moveStock } from '../company/trade/actions/stock.ts'
import { nextId } from '../company/trade/newRecords.ts'
import { type Demo, type DemoContext, rejectRequest } from '../demo.ts'
import { findById, requireInteger } from '../routes/requestValues.ts'
import { workshopOf } from './production/seed.ts'
import { type Order, orderRow, type Project, projectRow, quantityUsed, recipeRow } from './production/workshop.ts'
import { companyOfRequest, findProduct, parseCents, parseQuantity, parseWriteRequest } from './stock/requests.ts'

/**
 * Returns the trimmed code and name, or rejects the request. Codes are compared after
 * `foldForSearch`, so two that differ only in what it folds count as the same.
 */
function parseCodeAndName(body: Record<string, unknown>, known: Array<{ codigo: string }>) {
  const [codigo, nombre] = [asText(body.codigo).trim(), asText(body.nombre).trim()]
  if (!codigo || !nombre) rejectRequest(400, 'El código y el nombre son obligatorios.')
  if (known.some((other) => foldForSearch(other.codigo) === foldForSearch(codigo)))
    rejectRequest(409, `El código ${codigo} ya está en uso.`)
  return { codigo, nombre }
}

function parseProjectEntry({ tipo, horas, montoCentavos, descripcion }: Record<string, unknown>): ProjectEntry {
  const texts = { descripcion: asText(descripcion) }
  // Negative hours and amounts correct an earlier entry.
  if (tipo === 'horas') {
    // `||` rejects zero along with a missing or unreadable number, while -2 passes as a
    // correction.
    const hours = asNumber(horas) || rejectRequest(400, 'Las horas tienen que ser un número distinto de cero.')
    return { tipo, horas: hours, ...texts }
  }
  if (tipo === 'gasto' || tipo === 'ingreso') {
    // The infinite limits leave the sign and size open, but the amount must still be a whole
    // number of cents.
    const cents = requireInteger(montoCentavos, -Infinity, Infinity, 'El importe tiene que ser un número.')
    return { tipo, montoCentavos: cents, ...texts }
  }
  return rejectRequest(400, 'Elegí el tipo de registro.')
}

export default function addProductionRoutes(demo: Demo) {
  const { api } = demo
  const workshopFor = (c: DemoContext) => workshopOf(companyOfRequest(demo, c), demo)

  // Spreads the workshop's own lists into the result, so a push to `recipes`, `orders` or
  // `projects` in a handler is what stores the record.
  async function parseWrite(c: DemoContext) {
    const request = await parseWriteRequest(demo, c)
    return { ...request, ...workshopOf(request.company, demo) }
  }

  api.get('/produccion/recetas', (c) => c.json({ recetas: workshopFor(c).recipes.map(recipeRow) }))
  // `map` has already made a new array, so `reverse` shows the newest first without reordering the
  // stored orders.
  api.get('/produccion/ordenes', (c) => c.json({ ordenes: workshopFor(c).orders.map(orderRow).reverse() }))
  api.get('/produccion/proyectos', (c) => c.json({ proyectos: workshopFor(c).projects.map(projectRow).reverse() }))

  api.post('/produccion/recetas', async (c) => {
    const { trade, body, recipes } = await parseWrite(c)
    const product = findProduct(trade, body.productoFinalId)
    const materials = asList(body.materiales)
      .map(asRecord)
      .map((sent) => ({
        product: findProduct(trade, sent.productId),
        quantity: parseQuantity(sent.cantidadPorLote),
        wasteBp: asNumber(sent.mermaBp) ?? 0,
      }))
    // A product cannot be its own material, and a recipe needs at least one.
    if (!materials.length || materials.some((material) => material.product === product))
      rejectRequest(400, 'Elegí una materia prima distinta del producto terminado.')
    if (materials.some(({ wasteBp }) => wasteBp < 0)) rejectRequest(400, 'La merma no puede ser negativa.')
    // `recipeRow` and `orderRow` state their costs in ARS and add them without converting, so the
    // product and its materials must share that currency.
    if ([{ product }, ...materials].some((item) => item.product.currency !== 'ARS'))
      rejectRequest(400, 'Una receta en pesos solo lleva productos en pesos.')
    // Labor and overhead are kept as one sum per batch and cannot be told apart later.
    const workCents = parseCents(body.costoManoObraCentavos) + parseCents(body.costoIndirectoCentavos)
    // The parsers run while the object is built, so a rejected field leaves `recipes` unchanged.
    const recipe = {
      id: nextId('receta', recipes),
      ...parseCodeAndName(body, recipes),
      product,
      units: parseQuantity(body.rendimientoUnidades),
      workCents,
      materials,
    }
    recipes.push(recipe)
    return c.json({ receta: recipeRow(recipe) })
  })

  api.post('/produccion/ordenes', async (c) => {
    const { trade, body, recipes, orders } = await parseWrite(c)
    const recipe = findById(recipes, body.bomId, 'esa receta')
    // The order refers to the recipe itself, not to a copy, and fixes the warehouse that
    // completing it will use.
    const order: Order = {
      id: nextId('orden', orders),
      numero: orders.length + 1,
      lotes: parseQuantity(body.lotes),
      estado: 'planificada',
      recipe,
      warehouse: ensureMainWarehouse(trade),
    }
    orders.push(order)
    return c.json({ orden: orderRow(order) })
  })

  api.post('/produccion/ordenes/:id/completar', async (c) => {
    const { company, orders, actor } = await parseWrite(c)
    const order = findById(orders, c.req.param('id'), 'esa orden')
    const { recipe, warehouse, lotes, estado } = order
    // A finished or cancelled order stops here, so its materials cannot leave the stock twice.
    if (estado === 'completada' || estado === 'cancelada') rejectRequest(409, `Esa orden ya está ${estado}.`)
    // Taken before the stock moves and the state changes, so that the incoming product and the
    // order's final cost rest on the same figures.
    const planned = orderRow(order)
    const common = { warehouse, actor, reference: `Producción #${order.numero}` }
    // Materials leave with a negative quantity, waste included, and the product enters at its unit
    // cost. If this call throws, the order keeps its state.
    moveStock(company, [
      ...recipe.materials.map((material) => ({
        ...common,
        product: material.product,
        kind: 'salida' as const,
        quantity: -quantityUsed(material, lotes),
      })),
      {
        ...common,
        product: recipe.product,
        kind: 'entrada',
        quantity: planned.unidadesEsperadas,
        costCents: planned.costoUnitarioCentavos,
      },
    ])
    // `finalCents` may be null here, when a material had no cost. That null is final too, since
    // `orderRow` recalculates only when the field is undefined.
    Object.assign(order, { estado: 'completada', finalCents: planned.costoTotalCentavos })
    return c.json({ orden: orderRow(order) })
  })

  api.post('/produccion/proyectos', async (c) => {
    const { body, projects } = await parseWrite(c)
    const project: Project = {
      id: nextId('proyecto', projects),
      ...parseCodeAndName(body, projects),
      clienteNombre: asText(body.clienteNombre).trim(),
      estado: 'activo',
      rateCents: parseCents(body.tarifaHoraCentavos),
      entries: [],
    }
    projects.push(project)
    return c.json({ proyecto: projectRow(project) })
  })

  api.post('/produccion/proyectos/:id/registros', async (c) => {
    const { body, projects } = await parseWrite(c)
    const project = findById(projects, c.req.param('id'), 'ese proyecto')
    if (project.estado === 'cerrado') rejectRequest(409, 'Ese proyecto está cerrado y no admite más registros.')
    const registro = parseProjectEntry(body)
    project.entries.push(registro)
    return c.json({ registro })
  })
}
