/*
 * Maps names to solar calculators in one shared map, which starts with the standard calculators
 * and grows as callers register their own. SolarTimeBuilder keeps just the name it gets from here,
 * so a calculator has to be in the map before that name can be looked up.
 */
import { IllegalArgumentException } from '#core/errors.ts';
import { once } from '#core/once.ts';
import { StdSolarCalculator } from '../StdSolarCalculator.ts';
import type { SolarCalculator } from './SolarCalculator.ts';

export const DEFAULT_CALCULATOR_NAME = 'NOAA';

export const calculators = once(
  () => new Map<string, SolarCalculator>(StdSolarCalculator.values().map((entry) => [entry.name, entry])),
);

export function calculatorNamed(name: string): SolarCalculator {
  const calculator = calculators().get(name);
  if (!calculator) throw new IllegalArgumentException(`Unknown calculator: ${name}`);
  return calculator;
}

/** Registers a calculator and returns its name. A name that is already taken keeps its calculator. */
export function registerCalculator(calculator: SolarCalculator): string {
  const name = calculator.enumName();
  if (!calculators().has(name)) calculators().set(name, calculator);
  return name;
}
