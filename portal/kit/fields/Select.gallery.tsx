/*
 * Samples of `Select` with groups, long labels, a toolbar style, no options and the disabled
 * state. They are uncontrolled, so each keeps its own choice, starting with its first option.
 */
import { StoreIcon } from '#locale/brivokUiIcons.ts'
import { CUSTOMER_NAMES, LONG_NAME } from '../samples.fixture.ts'
import { Select } from './Select.tsx'

/**
 * The options have no `value`, so their text serves as one. 'Banco Nación (ARS)' is displayed with
 * ARS as a badge.
 */
export const GroupsAndBadges = () => (
  <Select aria-label="Cuenta" className="field max-w-72">
    <optgroup label="Bancos">
      <option>Banco Nación (ARS)</option>
      <option>Banco Galicia (USD)</option>
      <option disabled>Banco Provincia (cerrada)</option>
    </optgroup>
    <optgroup label="Efectivo">
      <option>Caja chica</option>
    </optgroup>
  </Select>
)

export const ManyAndLong = () => (
  <Select aria-label="Cliente" className="field max-w-72">
    {[LONG_NAME, ...CUSTOMER_NAMES].map((name) => (
      <option key={name}>{name}</option>
    ))}
  </Select>
)

/**
 * `className` replaces the default class, so `field` has to be repeated here.
 */
export const InAToolbar = () => (
  <Select aria-label="Comercio" icon={<StoreIcon />} className="field h-8 w-auto rounded-compact text-compact">
    <option>Todos los comercios</option>
    <option>Quilmes</option>
  </Select>
)

/**
 * Without options there is nothing to display, so the placeholder appears. The disabled select
 * still shows its first option.
 */
export const EmptyAndDisabled = () => (
  <div className="grid max-w-72 gap-2">
    <Select aria-label="Proveedor" placeholder="Elegí un proveedor">
      {[]}
    </Select>
    <Select aria-label="Moneda" disabled>
      <option>Pesos</option>
    </Select>
  </div>
)
