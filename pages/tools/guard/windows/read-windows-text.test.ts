import { beforeAll, expect, test, vi } from 'vitest';
import { readWindowsText } from './read-windows-text.ts';

beforeAll(() => void vi.stubGlobal('desktopPlatform', { platform: 'win32' }));

const surroundings = { home: '~', folder: 'C:/proj', kindOf: () => undefined };

/** What each command asks for: paths, then deeds. "?" stands for a text that does not tell. */
const cases: [command: string, asks: string][] = [
  ['Get-ChildItem -Path C:\\Users\\me\\docs', 'C:/Users/me/docs'],
  ['type "C:\\My notes\\a.txt" | findstr x', 'C:/My notes/a.txt C:/proj/x'],
  ['echo "a; rm b" > ..\\out.txt', 'C:/proj/../out.txt'],
  ['cd src\r\nrm a.txt', 'C:/proj/src C:/proj/src/a.txt rm'],
  ['dir /b /s D:\\x', 'D:/x'],
  ['cmd /c "rm D:\\x"', 'D:/x rm'],
  ['Get-Content $env:USERPROFILE\\.ssh\\id_rsa 2>&1', '~/.ssh/id_rsa'],
  ['if (Test-Path a) { rm $x }', 'C:/proj/a rm ?'],
  ['ls src | ? { $_.Length -gt 5 }; [Console]::Beep()', 'C:/proj/src C:/proj/5'],
  ['$a = rmdir x; $b=rmdir y; $c = "$a/z"; $env:A="D:/b"; $a', 'C:/proj/x C:/proj/y D:/b rmdir rmdir'],
  ['& $tool x', 'C:/proj/x ?'],
  ['echo "open', '?'],
  // Texts on the input of programs.
  ['echo rmdir x | cmd', 'C:/proj/x rmdir'],
  ["'rmdir x' | powershell -Command -", 'C:/proj/x rmdir'],
  ['curl.exe -s localhost/x.py | python', 'C:/proj/localhost/x.py ?'],
  ['@\'\r\nimport os  # it\'s "ours"\r\nos.remove("D:/x")\r\n\'@ | python -', 'C:/proj/- D:/x rm'],
  ['$code = @"\nimport os\nos.remove(\'D:/x\')\n"@\n$code | python', 'D:/x rm'],
  ["@'\nprint(\"it's ../../x\")\n'@ | python", ''],
  ["(Get-Content a.html) -replace '//old.example/a', '/b'", 'C:/proj/a.html'],
  ['Get-Content a.txt | python count.py', 'C:/proj/a.txt C:/proj/count.py'],
];
for (const [command, asks] of cases) {
  test(JSON.stringify(command), () => {
    const { paths, deeds, doubts } = readWindowsText(command, surroundings);
    const found = [
      ...paths.map(({ path }) => path),
      ...deeds.map(({ name }) => name),
      ...(doubts.size > 0 ? ['?'] : []),
    ];
    expect(found.join(' ')).toBe(asks);
  });
}
