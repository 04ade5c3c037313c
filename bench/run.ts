import { wireRows } from './wire'

// Each ratio is taken within this one run, so it holds on any machine.
console.table(wireRows())
