# Most of a file's build time goes into the headers that it includes. So each large floor compiles
# once what nearly all of its files need from below. Nothing of the floor itself stands here: a
# change to such a header would rebuild all of it.
set(standard <algorithm> <array> <cmath> <functional> <map> <memory> <optional> <span> <string>
             <vector>)
set(foundation ${standard} framework/foundation/arrays.h framework/foundation/file_spec.h
               framework/foundation/string.h)
set(screens ${foundation} framework/controls/on_screen/sob_buttons.h framework/media/screens/sob_screen.h
            framework/platform/application.h)

foreach(floor foundation desktop)
  target_precompile_headers(${floor} PRIVATE ${standard})
endforeach()
foreach(floor objects people framework database)
  target_precompile_headers(${floor} PRIVATE ${foundation})
endforeach()
target_precompile_headers(application PRIVATE ${screens})
target_precompile_headers(shell PRIVATE ${screens} maker/application/orb_app.h
                          data/database/progress_database.h)
foreach(floor typing printing pages lessons activities teacher journal reports product importer)
  target_precompile_headers(${floor} REUSE_FROM shell)
endforeach()
