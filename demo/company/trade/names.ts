// All sample organizations use these names, so that a chat script can recognize them before any record exists.

const BEST_CUSTOMERS = [
  'Corralón Belgrano',
  'Hotel Mirador del Lago',
  'Panificadora San Telmo',
  'Agro Pampa Sur',
  'Gráfica Rivadavia',
  'Textil Once',
  'Clínica del Parque',
  'Vinos de Altura',
  'Estudio Maipú',
  'Frigorífico Los Ceibos',
]
const TRADES = [
  'Almacén',
  'Autoservicio',
  'Bodega',
  'Colegio',
  'Confitería',
  'Distribuidora',
  'Farmacia',
  'Ferretería',
  'Heladería',
  'Hostería',
  'Imprenta',
  'Lavadero',
  'Metalúrgica',
  'Parrilla',
  'Sanatorio',
]
const PLACES = [
  'El Ombú',
  'La Estación',
  'Los Aromos',
  'Tres Puentes',
  'Del Litoral',
  'Santa Clara',
  'El Faro',
  'Las Acacias',
  'Don Anselmo',
  'La Rambla',
  'Nuevo Horizonte',
  'Río Manso',
  'La Querencia',
  'Los Álamos',
  'Doña Elvira',
  'Costa Brava',
  'El Molino',
  'San Cayetano',
  'Las Lomas',
  'Piedra Azul',
  'La Alameda',
  'El Trébol',
  'Buen Ayre',
  'Monte Chico',
  'La Posta',
  'Sol de Mayo',
]

/** The largest customers first. The loop reaches every pair, because the two lists' lengths have no common divisor. */
export const CUSTOMER_NAMES = [
  ...BEST_CUSTOMERS,
  ...Array.from(
    { length: TRADES.length * PLACES.length },
    (_, index) => `${TRADES[index % TRADES.length]} ${PLACES[index % PLACES.length]}`,
  ),
]

export const SUPPLIER_NAMES = [
  'Papelera del Riachuelo',
  'Química Río Salado',
  'Envases Tandilia',
  'Plásticos La Cañada',
  'Protección Laboral Andes',
  'Cartonera Bernal',
  'Cepillos Cuyo',
  'Adhesivos del Plata',
]
