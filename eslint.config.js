import vue from 'eslint-plugin-vue'
import ts from 'typescript-eslint'

export default ts.config(
  { ignores: ['dist/', '**/.cache/'] },
  ts.configs.recommended,
  vue.configs['flat/recommended'],
  { files: ['**/*.vue'], languageOptions: { parserOptions: { parser: ts.parser } } },
  {
    rules: {
      // The types say it already.
      'no-undef': 'off',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_' }],
      // Line breaks in templates follow the reader, not a count of attributes.
      'vue/max-attributes-per-line': 'off',
      'vue/singleline-html-element-content-newline': 'off',
      'vue/html-self-closing': 'off',
      'vue/html-indent': 'off',
      'vue/html-closing-bracket-newline': 'off',
      'vue/multiline-html-element-content-newline': 'off',
      // Pages and controls keep the names by which the system knows them.
      'vue/multi-word-component-names': 'off',
      // Parts of a screen are objects with state of their own; a panel binds its boxes to them.
      'vue/no-mutating-props': ['error', { shallowOnly: true }],
      // The server's HTML goes through the one component that cleans it.
      'vue/no-v-html': 'error',
    },
  },
)
