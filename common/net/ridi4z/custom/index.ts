export { Consumer } from './Consumer.ts';
export { Exception } from './Exception.ts';
export { Function } from './Function.ts';
export { Predicate } from './Predicate.ts';
export { Supplier } from './Supplier.ts';
export { TimeUnit } from './TimeUnit.ts';
export { UnaryOperator } from './UnaryOperator.ts';
