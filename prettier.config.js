/**
 * Sets the code format, and sorts imports from built-in modules to relative paths.
 */
export default {
  semi: false,
  singleQuote: true,
  printWidth: 120,
  plugins: ['@ianvs/prettier-plugin-sort-imports'],
  importOrder: ['<BUILTIN_MODULES>', '<THIRD_PARTY_MODULES>', '^@/', '^@practice/', '^@tests/', '^[.]'],
  importOrderTypeScriptVersion: '6.0.0',
}
