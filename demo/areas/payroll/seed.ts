import { addDays, addMonths, monthOf } from '#locale/calendar.ts'
import type { ExpenseClaim, LeaveRequest, PayrollEmployee } from '#workspaces/payroll/records.ts'
import type { Organization } from '../../accounts.ts'
import { type Company, companyOf } from '../../company/company.ts'
import { randomCbu, randomTaxId } from '../../company/identifiers.ts'
import { calculateTotalSalaries, paydayOf, SALARY_STEP_CENTS } from '../../company/money/operations.ts'
import { createRandomGenerator } from '../../company/random.ts'
import { sumOf } from '../../company/sums.ts'
import { statePerOwner } from '../../demo.ts'
import type { Run } from './runs.ts'

type Payroll = { employees: PayrollEmployee[]; runs: Run[]; leaves: LeaveRequest[]; claims: ExpenseClaim[] }

/** Each job with its share of the wages, and the employees who have it. */
const JOBS: Array<[area: string, job: string, weight: number, names: string]> = [
  ['Administración', 'Jefatura de administración', 20, 'Silvina Carrizo'],
  ['Administración', 'Administración y cobranzas', 12, 'Andrés Molina, Paula Giménez'],
  ['Ventas', 'Ventas mayoristas', 13, 'Federico Luna, Carolina Ibarra, Nicolás Sosa'],
  ['Locales', 'Responsable de local', 12, 'Verónica Ledesma, Gustavo Peralta, Romina Acuña, Diego Villalba'],
  [
    'Locales',
    'Atención y caja',
    9,
    'Micaela Ponce, Lautaro Vera, Julieta Cabrera, Ezequiel Roldán, Daniela Quiroga, Franco Medina',
  ],
  ['Depósito', 'Preparación de pedidos', 9, 'Hernán Barrios, Marcos Ojeda, Brenda Correa, Ramiro Godoy'],
  ['Logística', 'Reparto', 11, 'Walter Maidana, Sergio Páez, Natalia Figueroa'],
]

const IN_DOLLARS = [
  { nombre: 'Irene Bianchi', area: 'Compras', puesto: 'Comercio exterior', sueldoBasicoCentavos: 95_000 },
  { nombre: 'Matías Kessler', area: 'Sistemas', puesto: 'Sistemas', sueldoBasicoCentavos: 110_000 },
]

const NAMES = [...JOBS.flatMap(([, , , names]) => names.split(', ')), ...IN_DOLLARS.map(({ nombre }) => nombre)]

/** Returns the employee's name in this organization. The clients of the accounting firm employ different people. */
function employeeNameAt({ id, size }: Organization, name: string) {
  if (!size) return name
  const shift = createRandomGenerator(`${id} staff`).between(1, NAMES.length - 1)
  const [first, surname] = [1, 2].map((times) =>
    NAMES[(NAMES.indexOf(name) + times * shift) % NAMES.length]?.split(' '),
  )
  return `${first?.[0]} ${surname?.[1]}`
}

/**
 * Distributes the company's total salaries at the prices of that day among the employees, by weight. With the employer
 * charges, they add up to the wages in the bank statements.
 */
function distributeSalaries(company: Company, date: string, weights: number[]) {
  const owners = company.organization.size ? (['insumos'] as const) : (['insumos', 'logistica'] as const)
  const cents = sumOf(owners, (owner) => calculateTotalSalaries(company, owner, date))
  const whole = sumOf(weights, (weight) => weight)
  let [counted, given] = [0, 0]
  return weights.map((weight) => {
    counted += weight
    const own = Math.round(((counted / whole) * cents) / SALARY_STEP_CENTS) * SALARY_STEP_CENTS - given
    given += own
    return own
  })
}

function seedEmployees(company: Company): PayrollEmployee[] {
  const { organization, size } = company
  const random = createRandomGenerator(`${organization.id} payroll`)
  const people = JOBS.flatMap(([area, puesto, weight, names]) =>
    names.split(', ').map((nombre) => ({ nombre, area, puesto, weight: weight + random.between(0, 10) / 10 })),
  ).filter((_, index) => size >= 1 || index % Math.round(1 / size) === 0)
  const weights = people.map(({ weight }) => weight)
  const salaries = distributeSalaries(company, company.seededOn, weights)
  return [
    ...people.map(({ weight, ...person }, index) => ({
      ...person,
      moneda: 'ARS',
      sueldoBasicoCentavos: salaries[index] ?? 0,
    })),
    ...IN_DOLLARS.map((person) => ({ ...person, moneda: 'USD' })),
  ].map((person, index) => ({
    ...person,
    nombre: employeeNameAt(organization, person.nombre),
    id: `emp-${index + 1}`,
    legajo: `LEG-${String(index + 1).padStart(3, '0')}`,
    cuil: randomTaxId(random, '20'),
    cbu: randomCbu(random),
  }))
}

/** Months ago, currency and state. This month's run in pesos is missing, so that a visitor can make it. */
const RUNS = [
  [2, 'USD', 'pagada'],
  [2, 'ARS', 'pagada'],
  [1, 'USD', 'aprobada'],
  [1, 'ARS', 'pagada'],
  [0, 'USD', 'borrador'],
] as const

const LEAVES = [
  ['enfermedad', -24, 3, 'aprobada'],
  ['sin_goce', -9, 10, 'rechazada'],
  ['maternidad_paternidad', -5, 90, 'aprobada'],
  ['estudio', 6, 2, 'pendiente'],
  ['vacaciones', 20, 14, 'pendiente'],
] as const

const CLAIMS = [
  [21, 'alojamiento', 'FB 0004-00018233', 14_200_000, 'ARS', 'reembolsada'],
  [14, 'comidas', '', 6_850_000, 'ARS', 'rechazada'],
  [8, 'combustible', 'TK 0012-00457810', 5_430_050, 'ARS', 'aprobada'],
  [3, 'otros', 'INV-20931', 4_900, 'USD', 'pendiente'],
  [1, 'viaticos', 'TK 0003-00009127', 1_875_000, 'ARS', 'pendiente'],
] as const

/** All lists are sorted oldest first. */
export const payrollOf = statePerOwner((organization: Organization, demo): Payroll => {
  if (!organization.sample) return { employees: [], runs: [], leaves: [], claims: [] }
  const company = companyOf(organization, demo)
  const today = company.seededOn
  const employees = seedEmployees(company)
  const pickName = (at: number) => employees[at % employees.length]?.nombre ?? ''
  return {
    employees,
    runs: RUNS.map(([monthsAgo, moneda, estado], at) => {
      const periodo = addMonths(monthOf(today), -monthsAgo)
      const payday = paydayOf(periodo)
      const staff = employees.filter((employee) => employee.moneda === moneda)
      const now = staff.map(({ sueldoBasicoCentavos }) => sueldoBasicoCentavos)
      const then = moneda === 'ARS' ? distributeSalaries(company, payday, now) : now
      return {
        id: `liq-${at + 1}`,
        periodo,
        moneda,
        estado: estado === 'pagada' && payday > today ? 'aprobada' : estado,
        staff: staff.map((employee, index) => ({ ...employee, sueldoBasicoCentavos: then[index] ?? 0 })),
      }
    }),
    leaves: LEAVES.map(([tipo, inDays, dias, estado], index) => ({
      id: `lic-${index + 1}`,
      empleadoNombre: pickName(4 * index + 2),
      tipo,
      desde: addDays(today, inDays),
      hasta: addDays(today, inDays + dias - 1),
      dias,
      estado,
    })),
    claims: CLAIMS.map(([daysAgo, categoria, comprobante, montoCentavos, moneda, estado], index) => ({
      id: `gas-${index + 1}`,
      fecha: addDays(today, -daysAgo),
      empleadoNombre: pickName(index + 3),
      categoria,
      comprobante,
      montoCentavos,
      moneda,
      estado,
    })),
  }
})
